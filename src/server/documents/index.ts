export type { ComputedCollection } from "./computed.ts";
export {
  FolderInUse,
  inTransaction,
  isDiskFault,
  isFullDisk,
  lockFolder,
  openDatabase,
  type Database,
} from "./sqlite.ts";
export { Documents, type ChangedDocument, type Commit } from "./documentStore.ts";
export { inPortions } from "./inPortions.ts";
export { Listeners, type Heard, type Listener } from "./listeners.ts";
export { Outboxes, type Answer, type Outbox } from "./outboxes.ts";
export type { FoundText } from "./documentTable.ts";
export { plant, type Seed } from "./seeds.ts";
export { canBeThere, type SentWrite, validQuery, validWrites } from "./valid.ts";
