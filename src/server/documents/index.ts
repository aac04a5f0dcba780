export type { ComputedCollection } from "./computed.ts";
export {
  FolderInUse,
  inTransaction,
  isDiskFault,
  isFullDisk,
  isWriteProtected,
  lockFolder,
  openDatabase,
  type Database,
} from "./sqlite.ts";
export { openWhole, SpoiledDatabase } from "./wholeDatabase.ts";
export { Documents, type ChangedDocument, type Commit, type ReadOnlyDocuments } from "./documentStore.ts";
export { inPortions } from "./inPortions.ts";
export { Listeners, type Listener } from "./listeners.ts";
export { Outboxes, type ActionResult, type PhoneOutbox } from "./outboxes.ts";
export type { FoundText } from "./documentTable.ts";
export { plant, type Seed } from "./seeds.ts";
export { canBeThere, type SentWrite, validQuery, validWrites } from "./valid.ts";
