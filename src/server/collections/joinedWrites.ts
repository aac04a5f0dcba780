/**
 * Conflict resolution: what was done stays done. A phone says how things stand as far as it knows, and it may have been
 * away for days. So the server takes what it says for what happened there, and works out the rest.
 */

import { applyWrite } from "../../cloud/apply.ts";
import type { Change, Data, Value, Write } from "../../cloud/documents.ts";
import {
  characterProgress,
  characterProgressFromDocument,
  strengthOf,
} from "../../rules/words/characterProgress.ts";
import { LEARNED_STATE, stateAfter } from "../../rules/words/learnedState.ts";
import { wordProgress, wordProgressFromDocument } from "../../rules/words/wordProgress.ts";

/** A merge rule: what a person's write means for the document as it stands. */
export type JoinWrite = (write: Write, document: Data | null, now: number) => Write;

/**
 * A phone whose clock is ahead means all moments to come by that clock. Told without a connection, words would else
 * rest until the wrong year has come. `doneAt` is when the person did it: what fills gaps is dated long ago.
 */
export function inOurTime(write: Write, doneAt: number, now: number): Write {
  const ahead = doneAt - now;
  if (ahead <= 0) return write;
  const byOurClock = (value: Value): Value => {
    if (Array.isArray(value)) return value.map(byOurClock);
    // What lies behind us was noted while the clock was right, and no count is as large as a moment.
    return typeof value === "number" && value > now ? value - ahead : value;
  };
  const { data = {}, changes } = write;
  return {
    ...write,
    at: Math.min(write.at, now),
    data: Object.fromEntries(Object.entries(data).map(([field, value]) => [field, byOurClock(value)])),
    ...(changes && {
      changes: changes.map((change): Change =>
        change[1] === "set" ? [change[0], "set", byOurClock(change[2])] : change,
      ),
    }),
  };
}

function without(write: Write, fields: ReadonlySet<string>): Write {
  const { data, changes } = write;
  return {
    ...write,
    ...(data && { data: Object.fromEntries(Object.entries(data).filter(([field]) => !fields.has(field))) }),
    ...(changes && { changes: changes.filter(([[field]]) => !fields.has(field!)) }),
  };
}

/** Figures that only grow. */
export const onlyGrowing = (...names: readonly string[]): JoinWrite => {
  const fields = new Set(names);
  return (write) => ({
    ...write,
    ...(write.changes && {
      changes: write.changes.map((change): Change =>
        change[1] === "set" && fields.has(change[0][0]!) ? [change[0], "atLeast", change[2]] : change,
      ),
    }),
  });
};

const STANDING_FIELDS = new Set<string>(LEARNED_STATE.map(wordProgress.nameOf));

/** Answers to a word: it keeps a level that it has reached on another phone. */
export const joinWordAnswers: JoinWrite = (write, document, now) => {
  const newStates = (write.changes ?? []).flatMap(([path, kind, value]) =>
    kind === "set" && STANDING_FIELDS.has(path[0]!) ? [[path[0]!, value] as const] : [],
  );
  if (!newStates.some(([field]) => field === wordProgress.nameOf("userWordLevel"))) return write;
  const storedProgress = wordProgressFromDocument(document, now, () => {});
  const answeredAt = Math.min(write.at, now);
  const newProgress = wordProgress.fromCloud({ ...document, ...Object.fromEntries(newStates) }, () => {});
  if (
    storedProgress &&
    newProgress &&
    stateAfter({ ...newProgress, answeredAt }, storedProgress) === storedProgress
  )
    return without(write, STANDING_FIELDS);
  // One that comes late may have led further than what was answered since.
  const at = Math.max(answeredAt, storedProgress?.answeredAt ?? 0);
  return { ...write, at, changes: [...write.changes!, wordProgress.change("answeredAt", "set", at)] };
};

/** Answers to a character: how well it is written follows from those on all phones. */
export const joinCharacterAnswers: JoinWrite = (write, document, now) => {
  const { timesCorrect, timesIncorrect } =
    characterProgressFromDocument(applyWrite(document, write, now), now, () => {}) ?? {};
  if (timesCorrect === undefined || timesIncorrect === undefined) return write;
  const strength = characterProgress.change("strength", "set", strengthOf(timesCorrect, timesIncorrect));
  return { ...write, changes: [...(write.changes ?? []), strength] };
};
