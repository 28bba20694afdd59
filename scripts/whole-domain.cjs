// Names every module of the domain, so that the Hermes compiler sees also those that no screen calls.

require.context('../domain', true, /^(?!.*(node_modules|\.test\.ts$)).*\.ts$/)
