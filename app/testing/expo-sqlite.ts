// Expo's SQLite on Node's, as far as the app uses it.

import { join } from 'node:path'
import { DatabaseSync, type SQLInputValue } from 'node:sqlite'
import { Directory, Paths } from './expo-file-system'

/**
 * Keeps file databases in one folder, made as the module loads, and puts async functions around
 * Node's synchronous calls. A statement that fails therefore rejects its promise instead of
 * throwing at the caller.
 */
const folder = new Directory(Paths.document, 'SQLite')
folder.create({})
export const defaultDatabaseDirectory = folder.path

export async function openDatabaseAsync(name: string) {
  const database = new DatabaseSync(join(folder.path, name))
  return {
    execAsync: async (sql: string) => database.exec(sql),
    getAllAsync: async (sql: string, params: SQLInputValue[]) =>
      database.prepare(sql).all(...params),
    isInTransactionAsync: async () => database.isTransaction,
    closeAsync: async () => database.close(),
    async prepareAsync(sql: string) {
      // Prepared once, so wrong SQL rejects here, and each later run only binds its own values.
      const statement = database.prepare(sql)
      return {
        executeAsync: async (params: SQLInputValue[]) => statement.run(...params),
        finalizeAsync: async () => {},
      }
    },
  }
}
