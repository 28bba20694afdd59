// Which record has which number in the database that is written until a kill.

export const FILE = 'killed.db'

/** First numbers of each kind. */
export const ROOMS = 1000
export const REPORTS = 10_000
/** Between a report's number and that of its photo. */
export const PHOTO_OF_REPORT = 10_000
/** Added to the revision under which a record was pulled. */
export const PULLED = 1_000_000

/** Records in a pulled page. */
export const PAGE = 7
