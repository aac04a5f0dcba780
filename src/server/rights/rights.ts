import type { Data, FoundDocument, Query, Value, Write } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import type { Person } from "../accounts/index.ts";
import { pathPattern, type ChangedDocument } from "../documents/index.ts";
import { admins, type Condition, type Question } from "./conditions.ts";
import { RIGHTS, type Rule } from "./table.ts";

interface KnownRule {
  readonly rule: Rule;
  readonly fits: RegExp;
  /** What stands around "{uid}", or null when nobody is named. */
  readonly around: readonly [before: string, after: string] | null;
}

function known([pattern, rule]: [string, Rule]): KnownRule {
  const [before = "", rest] = pattern.split("{uid}");
  return {
    rule,
    fits: pathPattern(pattern),
    around: rest === undefined ? null : [before, rest.replace(/\{.*/, "")],
  };
}

const KNOWN_RULES = Object.entries(RIGHTS).map(known);
const DENIED: KnownRule = { rule: {}, fits: /^/, around: null };

const ruleFor = (path: string) => KNOWN_RULES.find(({ fits }) => fits.test(path)) ?? DENIED;

function isOwn({ around }: KnownRule, path: string, person: Person | null): boolean {
  if (!around || !person) return false;
  const [before, after] = around;
  const named = `${before}${person.uid}${after}`;
  return after === "" ? path === named : path.startsWith(named);
}

function demand(condition: Condition | undefined, question: Question) {
  if (!condition?.(question)) throw new CloudError("permission-denied");
}

/** What one person may do, by the table of rights. Asked for every frame of every connection. */
export class Rights {
  readonly #person: Person | null;

  constructor(person: Person | null) {
    this.#person = person;
  }

  /** `data` is the document as it stands. */
  mayRead(path: string, data: Data | null) {
    const found = ruleFor(path);
    demand(found.rule.read, this.#question(found, path, data, data));
  }

  mayList(query: Query) {
    // Any document of the collection will do to find the rule.
    const path = `${query.collection}/x | x_x`;
    const found = ruleFor(path);
    demand(found.rule.list, { ...this.#question(found, path, null, null), query });
  }

  mayWrite({ path, before, after }: ChangedDocument) {
    const found = ruleFor(path);
    const { rule } = found;
    const asked = before === null ? rule.create : after === null ? rule.delete : rule.change;
    demand(asked ?? rule.write, this.#question(found, path, before, after));
  }

  /** Says who wrote it and when, whatever the app says. `read` finds the document as it stands. */
  stamped(write: Write, now: number, read: (path: string) => Data | null): Write {
    const { stamps } = ruleFor(write.path).rule;
    if (!stamps || !this.#person || write.do === "delete") return write;
    const data: Record<string, Value> = { ...write.data };
    for (const [field, stamp] of Object.entries(stamps)) {
      const value = {
        me: () => this.#person!.uid,
        author: () => read(write.path)?.[field] ?? this.#person!.uid,
        email: () => this.#person!.email ?? null,
        moment: () => Math.min(write.at, now),
        arrival: () => now,
      }[stamp]();
      data[field] = value;
    }
    const changes = write.changes?.filter(([[field]]) => !Object.hasOwn(stamps, field!));
    return { ...write, data, ...(changes && { changes }) };
  }

  /** Without what only its owner sees. */
  shown = ({ path, data }: FoundDocument): FoundDocument => {
    const found = ruleFor(path);
    const { hidden } = found.rule;
    const question = this.#question(found, path, data, data);
    if (!hidden || question.isOwn || admins(question)) return { path, data };
    return {
      path,
      data: Object.fromEntries(Object.entries(data).filter(([field]) => !hidden.includes(field))),
    };
  };

  #question(found: KnownRule, path: string, before: Data | null, after: Data | null): Question {
    return { person: this.#person, isOwn: isOwn(found, path, this.#person), before, after };
  }
}
