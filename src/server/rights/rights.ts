import type { Change, Data, FoundDocument, Query, Value, Write } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import { USER_ROLES } from "../../rules/records/codes.ts";
import { isData, tellLog } from "../../rules/records/kinds.ts";
import { admins, asksFor, type AccessCondition, type AccessRequest } from "../collections/conditions.ts";
import { inOurTime } from "../collections/joinedWrites.ts";
import { type CollectionRow, rowFor } from "../collections/patterns.ts";
import type { ChangedDocument, SentWrite } from "../documents/index.ts";
import type { Person } from "../person.ts";
import { admittedWrite, isForPeople, refuseGrown } from "./admitted.ts";

const NOTHING_ALLOWED: CollectionRow = {
  address: "",
  rule: {},
  fits: /^/,
  shape: { is: "nothing" },
  around: null,
};
const ruleFor = (path: string) => rowFor(path) ?? NOTHING_ALLOWED;

/** Any document of the collection will do to find the rule. */
const pathIn = ({ collection }: Query) => `${collection}/x | x_x`;

function demand(condition: AccessCondition | undefined, request: AccessRequest) {
  if (!condition?.(request)) throw new CloudError("permission-denied");
}

/** Access control: what one person may do, by the table of rights. Asked for every frame of every connection. */
export class Rights {
  readonly #person: Person | null;

  constructor(person: Person | null) {
    this.#person = person;
  }

  /** `data` is the document as it stands. */
  mayRead(path: string, data: Data | null) {
    const entry = ruleFor(path);
    demand(entry.rule.read, this.#requestFor(entry, path, data, data));
  }

  /** The same as an answer, for those who go on without the document. */
  canRead(path: string, data: Data | null): boolean {
    try {
      this.mayRead(path, data);
      return true;
    } catch {
      return false;
    }
  }

  mayList(query: Query) {
    const path = pathIn(query);
    const entry = ruleFor(path);
    demand(entry.rule.list, this.#requestFor(entry, path, null, null, query));
  }

  /** `beside` finds other documents. */
  mayWrite({ path, before, after }: ChangedDocument, beside: AccessRequest["beside"] = () => null) {
    const entry = ruleFor(path);
    const { rule, shape } = entry;
    const condition = after === null ? undefined : ((before ? rule.change : rule.create) ?? rule.write);
    demand(condition, { ...this.#requestFor(entry, path, before, after), beside });
    refuseGrown(shape, before ?? {}, after ?? {}, path);
  }

  /**
   * What of a write gets in. It says who wrote it and when, whatever the app says; `read` finds the document as it
   * stands, and `doneAt` is the latest moment of all that was written together.
   */
  admitted(
    sentWrite: SentWrite,
    now: number,
    read: (path: string) => Data | null,
    doneAt = sentWrite.at,
  ): Write {
    const { rule, around, shape, address } = rowFor(sentWrite.path) ?? NOTHING_ALLOWED;
    const { owner, stamps = {}, signed = [], join } = rule;
    const knownWrite = admittedWrite(shape, sentWrite, (what) =>
      tellLog(`${address} has no place for ${what}`),
    );
    const write = join ? inOurTime(knownWrite, doneAt, now) : knownWrite;
    if (!this.#person || write.do === "delete") return write;
    const { uid } = this.#person;
    const serverFields: Record<string, Value> = {};
    if (owner) serverFields[owner] = (around ? null : read(write.path)?.[owner]) ?? uid;
    for (const [field, stamp] of Object.entries(stamps)) {
      serverFields[field] = {
        writer: () => uid,
        moment: () => Math.min(write.at, now),
        arrival: () => now,
        creation: () => read(write.path)?.[field] ?? now,
      }[stamp]();
    }
    const isTheirs = (field: string) => isForPeople(shape, field) && !signed.includes(field);
    // A "set" leaves out what the document had before, but only of what people may write.
    const storedFields = write.do === "set" ? Object.entries(read(write.path) ?? {}) : [];
    const keptFields = Object.fromEntries(storedFields.filter(([field]) => !isTheirs(field)));
    const sentFields = Object.fromEntries(
      Object.entries(write.data ?? {}).filter(([field]) => isTheirs(field)),
    );
    const changes = write.changes
      ?.filter(([[field]]) => !Object.hasOwn(serverFields, field!))
      .flatMap((change) => (signed.includes(change[0][0]!) ? this.#signed(change, now) : [change]));
    const completeWrite = {
      ...write,
      data: { ...keptFields, ...sentFields, ...serverFields },
      ...(changes && { changes }),
    };
    return join ? join(completeWrite, read(write.path), now) : completeWrite;
  }

  #signed([path, kind, entries]: Change, now: number): Change[] {
    if (path.length > 1 || kind !== "union") return [];
    const { uid, role } = this.#person!;
    // Anyone who isn't support speaks as a learner here, teachers too.
    const signature = {
      userId: uid,
      role: USER_ROLES.indexOf(role === "admin" ? role : "user"),
      timestamp: now,
    };
    return [[path, kind, entries.filter(isData).map((entry) => ({ ...entry, ...signature }))]];
  }

  /** Does this list hold what only the owners of the documents see? Nobody who isn't signed in may ask for one. */
  hidesIn = (query: Query) =>
    ruleFor(pathIn(query)).rule.hidden !== undefined && this.#person?.role !== "admin";

  /** Without what only its owner sees. */
  withoutHidden = ({ path, data }: FoundDocument): FoundDocument => {
    const entry = ruleFor(path);
    const { hidden } = entry.rule;
    const request = this.#requestFor(entry, path, data, data);
    if (!hidden || request.isOwn || admins(request)) return { path, data };
    return {
      path,
      data: Object.fromEntries(Object.entries(data).filter(([field]) => !hidden.includes(field))),
    };
  };

  #requestFor(
    entry: CollectionRow,
    path: string,
    before: Data | null,
    after: Data | null,
    query?: Query,
  ): AccessRequest {
    const request = { person: this.#person, path, isOwn: false, before, after, ...(query && { query }) };
    return { ...request, isOwn: isOwn(entry, path, request) };
  }
}

function isOwn({ rule: { owner }, around }: CollectionRow, path: string, request: AccessRequest): boolean {
  const { person, before, query } = request;
  if (!person) return false;
  if (query && owner) return asksFor(owner, "==", person.uid)(request);
  if (around) {
    const ownPath = around.join(person.uid);
    return around[1] === "" ? path === ownPath : path.startsWith(ownPath);
  }
  // What does not exist has nothing to hide.
  return Boolean(owner) && (before === null || before[owner!] === person.uid);
}
