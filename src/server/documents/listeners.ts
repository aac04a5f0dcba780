import type { Query, Value } from "../../cloud/documents.ts";
import { matches } from "../../cloud/match.ts";
import { collectionOf } from "../../rules/records/address.ts";
import type { SavedChange } from "./documentStore.ts";
import { INDEXED_FIELDS, INDEXED_LISTS } from "./indexes.ts";

export interface Listener {
  readonly target: string | Query;
}

const FIELDS = [...INDEXED_FIELDS, ...INDEXED_LISTS];
const keyOf = (collection: string, field: string, value: Value) =>
  `${collection}\n${field}\n${JSON.stringify(value)}`;

/** All who follow the same document or list. */
interface Group<Someone> {
  readonly target: string | Query;
  readonly listeners: Set<Someone>;
}

const nameOf = (target: string | Query) => (typeof target === "string" ? target : JSON.stringify(target));

/**
 * An index of listeners: finds who listens to a change without asking everybody: listeners stand under their path, or
 * under one condition of their query (this learner's words), or under their collection. Who follows the same stands
 * together, and is compared once.
 */
export class Listeners<Someone extends Listener> {
  readonly #byKey = new Map<string, Map<string, Group<Someone>>>();

  add(listener: Someone) {
    const { target } = listener;
    const [key, name] = [keyOfTarget(target), nameOf(target)];
    const groups = this.#byKey.get(key) ?? new Map<string, Group<Someone>>();
    this.#byKey.set(key, groups);
    const group = groups.get(name);
    if (group) group.listeners.add(listener);
    else groups.set(name, { target, listeners: new Set([listener]) });
  }

  remove(listener: Someone) {
    const [key, name] = [keyOfTarget(listener.target), nameOf(listener.target)];
    const groups = this.#byKey.get(key);
    const group = groups?.get(name);
    group?.listeners.delete(listener);
    if (group?.listeners.size === 0) groups?.delete(name);
    if (groups?.size === 0) this.#byKey.delete(key);
  }

  /** All whom a change concerns: what they follow has changed, has come or is gone. */
  *concernedBy(change: SavedChange): Generator<Someone> {
    for (const key of keysOfChange(change)) {
      for (const group of this.#byKey.get(key)?.values() ?? [])
        if (concerns(change, group.target)) yield* group.listeners;
    }
  }
}

const concerns = ({ path, before, after }: SavedChange, target: string | Query) =>
  typeof target === "string" || [after, before].some((data) => data !== null && matches(target, path, data));

function keyOfTarget(target: string | Query): string {
  if (typeof target === "string") return target;
  const { collection, where = [] } = target;
  const indexed = where.find(
    ([field, comparison]) =>
      (comparison === "==" || comparison === "has") &&
      FIELDS.some((index) => index[0] === collection && index[1] === field),
  );
  return indexed ? keyOf(collection, indexed[0], indexed[2]) : collection;
}

function keysOfChange({ path, before, after }: SavedChange): Set<string> {
  const collection = collectionOf(path);
  const keys = new Set([path, collection]);
  for (const [name, field] of FIELDS) {
    if (name !== collection) continue;
    for (const data of [before, after]) {
      const value = data?.[field];
      for (const item of Array.isArray(value) ? (value as readonly Value[]) : [value]) {
        if (item !== undefined) keys.add(keyOf(collection, field, item));
      }
    }
  }
  return keys;
}
