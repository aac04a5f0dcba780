/** Two people changed the same text: a three-way merge, in plain functions that tell which line is whose. */

import { groupBy } from "../lists.ts";
import { chineseIn, type ChoiceQuestion, type DialogueLine } from "./texts.ts";

/** A line as both found it, and what each made of it. Undefined: it isn't there, or not any more. */
interface Meeting {
  readonly before?: DialogueLine | undefined;
  readonly mine?: DialogueLine | undefined;
  readonly theirs?: DialogueLine | undefined;
}

/**
 * What became of each line, by its old id, and the new lines by the old one that they follow ("" is before all).
 * A line that sounds different has a new id but stays in its group; a new line begins a group of its own, and so does
 * one whose id stands a second time.
 */
function followed(oldLines: readonly DialogueLine[], lines: readonly DialogueLine[]) {
  const ids = new Set(lines.map(({ id }) => id));
  const oldIds = new Set(oldLines.map(({ id }) => id));
  const renamed = groupBy(
    oldLines.filter(({ id }) => !ids.has(id)),
    ({ groupId }) => groupId,
  );
  const successors = new Map<string, DialogueLine>();
  const addedLines = new Map<string, DialogueLine[]>();
  let last = "";
  for (const line of lines) {
    const isKnown = oldIds.delete(line.id);
    const oldId = isKnown ? line.id : renamed.get(line.groupId)?.shift()?.id;
    if (oldId !== undefined) successors.set((last = oldId), line);
    else if (addedLines.has(last)) addedLines.get(last)!.push(line);
    else addedLines.set(last, [line]);
  }
  return { successors, added: addedLines };
}

/**
 * Two versions of a text side by side, in the order of their lines: nobody moves lines. Each line stands there once,
 * whatever ids somebody made up.
 */
export function sideBySide(
  oldLines: readonly DialogueLine[],
  mine: readonly DialogueLine[],
  theirs: readonly DialogueLine[],
): readonly Meeting[] {
  const seenIds = new Set<string>();
  const uniqueLines = oldLines.filter(({ id }) => !seenIds.has(id) && seenIds.add(id));
  const [here, there] = [followed(uniqueLines, mine), followed(uniqueLines, theirs)];
  const addedBehind = (id: string): Meeting[] => {
    const others = there.added.get(id) ?? [];
    const othersTexts = new Set(others.map(chineseIn));
    // Who comes back to a draft that was saved after all has added the same line.
    const own = (here.added.get(id) ?? []).filter((line) => !othersTexts.has(chineseIn(line)));
    return [...others.map((line) => ({ theirs: line })), ...own.map((line) => ({ mine: line }))];
  };
  return [
    ...addedBehind(""),
    ...uniqueLines.flatMap((before) => [
      { before, mine: here.successors.get(before.id), theirs: there.successors.get(before.id) },
      ...addedBehind(before.id),
    ]),
  ];
}

/** What people write about a line. The rest follows from it. */
const written = (line: DialogueLine) => {
  const { pinyin, translation, failed, byMachine, training = "", matches = [] } = line;
  return JSON.stringify([chineseIn(line), pinyin, failed || byMachine ? "" : translation, training, matches]);
};

const asked = ({ question, correct, incorrect }: ChoiceQuestion) =>
  JSON.stringify([question, correct, incorrect]);

const isSame = (one?: DialogueLine, other?: DialogueLine) =>
  one === other || (one !== undefined && other !== undefined && written(one) === written(other));

/** Whose line stays. "clash": both changed it, and only a person can tell. */
export function whoseLine({ before, mine, theirs }: Meeting): "mine" | "theirs" | "clash" {
  // New words get their pinyin when they are saved: nobody else wrote it.
  const read = mine?.pinyin === "" && theirs ? { ...mine, pinyin: theirs.pinyin } : mine;
  if (isSame(before, mine) || isSame(read, theirs)) return "theirs";
  return isSame(before, theirs) ? "mine" : "clash";
}

interface QuestionMeeting {
  readonly theirs: ChoiceQuestion;
  /** What was made of it here. */
  readonly mine?: ChoiceQuestion | undefined;
  /** Both changed it. */
  readonly clashes: boolean;
}

/** The questions of a text with what was changed here. They have no ids, and the server may have asked some anew. */
export function joinedQuestions(
  oldQuestions: readonly ChoiceQuestion[],
  mine: readonly ChoiceQuestion[],
  theirs: readonly ChoiceQuestion[],
): readonly QuestionMeeting[] {
  const [old, now] = [new Set(oldQuestions.map(asked)), new Set(theirs.map(asked))];
  const edits = new Map(
    mine.flatMap((question, index) => {
      const before = oldQuestions[index];
      const isNew = before && asked(before) !== asked(question) && !now.has(asked(question));
      return isNew ? [[asked(before), question] as const] : [];
    }),
  );
  return theirs.map((question) => {
    const edited = edits.get(asked(question));
    if (edited || old.has(asked(question))) return { theirs: question, mine: edited, clashes: false };
    const [before, other] =
      [...edits].find(([name, one]) => one.groupId === question.groupId && !now.has(name)) ?? [];
    if (before !== undefined) edits.delete(before);
    return { theirs: question, mine: other, clashes: other !== undefined };
  });
}

/** As much of a line as is needed to find out who changed it. */
export const asFound = (line: DialogueLine): DialogueLine => ({
  ...line,
  words: {},
  literal: [],
  positions: {},
});
