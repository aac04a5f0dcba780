import { isFullDisk, type Database } from "../documents/index.ts";

/** Brings the tables of a server from 2026 up to date: when those of documents are open, and those of accounts not yet. */
export function migrateTables(database: Database) {
  const hasColumn = (table: string, column: string) =>
    database.prepare("SELECT 1 FROM pragma_table_info(?) WHERE name = ?").get(table, column) !== undefined;
  const indexes = ["users_name", "learning_words_user_id_level_userWordLevel_timesCorrect_timesIncorrect"];
  for (const index of indexes) database.exec(`DROP INDEX IF EXISTS docs_${index}`);
  // A phone that has missed its answer still asks for it.
  if (hasColumn("refused", "error"))
    database.exec(`
      INSERT OR IGNORE INTO answers SELECT outbox, number, json_array(error) FROM refused;
      DROP TABLE refused;
    `);
  if (hasColumn("shares", "until")) database.exec("DELETE FROM shares WHERE until IS NOT NULL");
  if (hasColumn("identities", "uid") && !hasColumn("identities", "vouched"))
    database.exec("ALTER TABLE identities ADD COLUMN vouched INTEGER NOT NULL DEFAULT 0");
  // Who asked for the deletion while it ended no sign-ins would lose the account in the middle of using it.
  if (hasColumn("accounts", "deleted_at"))
    database.exec("DELETE FROM logins WHERE uid IN (SELECT uid FROM accounts WHERE deleted_at IS NOT NULL)");
  leaveOutDeleted(database);
}

/** Whoever had the file could read in it what was deleted. It is written anew, once, if there is room for both. */
function leaveOutDeleted(database: Database) {
  const note = "deleted is left out";
  if (database.prepare("SELECT 1 FROM meta WHERE name = ?").get(note)) return;
  try {
    database.exec("VACUUM");
    database.prepare("INSERT INTO meta VALUES (?, 1)").run(note);
  } catch (error) {
    if (!isFullDisk(error)) throw error;
  }
}
