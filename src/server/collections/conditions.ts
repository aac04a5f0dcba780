import { sameValue } from "../../cloud/apply.ts";
import type { Data, Query, Value } from "../../cloud/documents.ts";
import type { UserRole } from "../../rules/records/codes.ts";
import { isData } from "../../rules/records/kinds.ts";
import { typeOfTextId } from "../../rules/texts/textProgress.ts";
import { isEmptied, lessonText, privateText, storedLine } from "../../rules/texts/texts.ts";
import { timingIssue } from "../../rules/texts/timingIssues.ts";
import type { Person } from "../person.ts";

/** What a rule is asked: may this person read, list, create, change or delete this? */
export interface AccessRequest {
  readonly person: Person | null;
  readonly path: string;
  /** The path or the owner's field names this person; when listing, the query asks for no others. */
  readonly isOwn: boolean;
  /** As it stands; null when there is none yet. */
  readonly before: Data | null;
  /** As it would be; the same as `before` when reading, null when deleting. */
  readonly after: Data | null;
  /** Only when listing. A list is judged by its conditions, never row by row. */
  readonly query?: Query;
  /** Only when writing: finds another document, which counts as work of whoever writes. */
  readonly beside?: (path: string) => Data | null;
}

export type AccessCondition = (request: AccessRequest) => boolean;

export const anyone: AccessCondition = () => true;
export const signedIn: AccessCondition = ({ person }) => person !== null;
export const own: AccessCondition = ({ isOwn }) => isOwn;

const role =
  (...roles: UserRole[]): AccessCondition =>
  ({ person }) =>
    person !== null && roles.includes(person.role);

export const editors = role("editor", "admin");
export const admins = role("admin");

export const either =
  (...conditions: AccessCondition[]): AccessCondition =>
  (request) =>
    conditions.some((condition) => condition(request));

export const both =
  (...conditions: AccessCondition[]): AccessCondition =>
  (request) =>
    conditions.every((condition) => condition(request));

/** A list that asks for this very text in a field. */
export const asksFor =
  (field: string, comparison: "==" | "has", text?: string): AccessCondition =>
  ({ query }) =>
    query?.where?.some(
      (one) => one[0] === field && one[1] === comparison && (text === undefined || one[2] === text),
    ) === true;

const fieldHas = (data: Data | null, field: string, value: string) => {
  const list = data?.[field];
  return Array.isArray(list) && list.includes(value);
};

/** This person is in a list of the document; when listing, the query asks for no others. */
export const includesMe =
  (field: string): AccessCondition =>
  (request) => {
    const { person, before, query } = request;
    if (!person) return false;
    return query ? asksFor(field, "has", person.uid)(request) : fieldHas(before, field, person.uid);
  };

export const includesText =
  (field: string, ...texts: string[]): AccessCondition =>
  ({ before }) =>
    texts.some((text) => fieldHas(before, field, text));

export const isOn =
  (field: string): AccessCondition =>
  ({ before }) =>
    before?.[field] === true;

/** It is about a line that its text has: else anybody could write without end about any text. */
export const isOfLine: AccessCondition = ({ path, after, beside }) => {
  const { textId = "", sentenceId = "" } = timingIssue.fromCloud(after);
  if (path !== timingIssue.at(textId, sentenceId)) return false;
  const text = (typeOfTextId(textId) === "lesson" ? lessonText : privateText).at(textId);
  return storedLine(textId, beside?.(text) ?? null, sentenceId) !== undefined;
};

/** A deleted text of which only this is left. */
export const wasDeleted: AccessCondition = ({ before }) => isEmptied(before);

const changedFields = ({ before, after }: AccessRequest) =>
  Object.keys({ ...before, ...after }).filter(
    (field) => !sameValue(before?.[field] ?? undefined, after?.[field] ?? undefined),
  );

/** Only these fields of the document change. */
export const only =
  (...fields: string[]): AccessCondition =>
  (request) =>
    changedFields(request).every((field) => fields.includes(field));

/** These fields stay as they are. */
export const not =
  (...fields: string[]): AccessCondition =>
  (request) =>
    !changedFields(request).some((field) => fields.includes(field));

/** This field stays as it is, or becomes something that passes the test. */
export const fits =
  (field: string, isGood: (value: Value | undefined) => boolean): AccessCondition =>
  (request) =>
    !changedFields(request).includes(field) || isGood(request.after?.[field]);

/** Only the person's own entry in this map changes. */
export const ownEntryIn =
  (field: string): AccessCondition =>
  (request) => {
    const { person, before, after } = request;
    const others = (data: Data | null) => {
      const map = data?.[field];
      const entries = isData(map) ? Object.entries(map) : [];
      return Object.fromEntries(entries.filter(([uid]) => uid !== person?.uid));
    };
    return only(field)(request) && sameValue(others(before), others(after));
  };

/** What the list holds already stays as it is. */
export const addsTo =
  (field: string): AccessCondition =>
  ({ before, after }) => {
    const [old, now] = [before?.[field] ?? [], after?.[field] ?? []];
    return Array.isArray(old) && Array.isArray(now) && sameValue(old, now.slice(0, old.length));
  };

/** What was deleted stays deleted. */
export const staysDeleted: AccessCondition = ({ before, after }) =>
  before?.active !== false || after?.active === false;

/** Counters go up by one, nothing else changes. */
export const countsUp: AccessCondition = ({ before, after }) => {
  const isUp = (old: Value | undefined, now: Value | undefined): boolean => {
    if (!isData(now)) return typeof now === "number" && (now === (old ?? 0) || now === Number(old ?? 0) + 1);
    const oldCounts = isData(old) ? old : {};
    return (
      Object.keys(oldCounts).every((key) => Object.hasOwn(now, key)) &&
      Object.keys(now).every((key) =>
        isUp(Object.hasOwn(oldCounts, key) ? oldCounts[key] : undefined, now[key]),
      )
    );
  };
  return isUp(before ?? undefined, after ?? undefined);
};
