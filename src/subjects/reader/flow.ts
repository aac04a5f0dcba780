import { pick, type Chance } from "../../rules/chance.ts";
import type { ChoiceQuestion } from "../../rules/texts/texts.ts";
import type { Outline } from "./outline.ts";

/** What stands on the page below the title, from top to bottom. */
export type Item =
  | { readonly kind: "line"; readonly line: number }
  | { readonly kind: "paragraph"; readonly lines: readonly number[] }
  | { readonly kind: "choice"; readonly question: ChoiceQuestion }
  | { readonly kind: "arrange"; readonly line: number }
  | { readonly kind: "end" };

/**
 * - "starting": the first line is about to appear by itself;
 * - "hearing": a dialogue line sounds, "Continue" waits for its end;
 * - "reading": the learner may go on;
 * - "answering", "answered", "judging": an exercise is open, ready for "Check", waiting for a judgement;
 * - "finished": nothing is left to reveal.
 */
type Step = "starting" | "hearing" | "reading" | "answering" | "answered" | "judging" | "finished";

export interface Flow {
  readonly items: readonly Item[];
  /** The next line to reveal. */
  readonly nextLine: number;
  readonly step: Step;
}

/** Interactive mode. A stored place shows the lines before it at once; the flow goes on from there. */
export function beginFlow(outline: Outline, storedPosition = 1): Flow {
  const nextLine = Math.min(Math.max(storedPosition, 1), outline.lines.length);
  const items = Array.from({ length: nextLine - 1 }, (_, index): Item => ({ kind: "line", line: index + 1 }));
  return { items, nextLine, step: "starting" };
}

/** Reading mode: the whole text at once, dialogues line by line, articles in paragraphs. */
export function showWholeText(outline: Outline): Flow {
  const items: Item[] =
    outline.variant === "dialogue"
      ? outline.lines.slice(1).map((_, index) => ({ kind: "line", line: index + 1 }))
      : outline.paragraphs.map((lines) => ({ kind: "paragraph", lines }));
  return { items: [...items, { kind: "end" }], nextLine: outline.lines.length, step: "finished" };
}

/** "Continue": reveals the next line, or asks something about what was just read. */
export function continueReading(outline: Outline, flow: Flow, chance: Chance): Flow {
  if (flow.step !== "starting" && flow.step !== "reading") return flow;
  if (flow.nextLine >= outline.lines.length) {
    return { ...flow, items: [...flow.items, { kind: "end" }], step: "finished" };
  }
  const exercise = flow.step === "starting" ? undefined : chooseExercise(outline, flow, chance);
  if (exercise) return { ...flow, items: [...flow.items, exercise], step: "answering" };
  return {
    ...flow,
    items: [...flow.items, { kind: "line", line: flow.nextLine }],
    nextLine: flow.nextLine + 1,
    step: outline.variant === "dialogue" ? "hearing" : "reading",
  };
}

/** A line has sounded, or can't sound. Lines of one speaker follow each other without a tap. */
export function lineHeard(
  outline: Outline,
  flow: Flow,
  line: number,
  chance: Chance,
  { listening = false } = {},
): Flow {
  if (flow.step !== "hearing" || line !== flow.nextLine - 1) return flow;
  const ready: Flow = { ...flow, step: "reading" };
  const next = outline.lines[flow.nextLine];
  const sameSpeaker = next !== undefined && next.speaker === outline.lines[line]!.speaker;
  return sameSpeaker && !listening ? continueReading(outline, ready, chance) : ready;
}

/** The learner changed the answer of the open exercise, perhaps while the one before was being judged. */
export function answerChanged(flow: Flow, isComplete: boolean): Flow {
  if (!isAsking(flow)) return flow;
  return { ...flow, step: isComplete ? "answered" : "answering" };
}

/** "Check" was tapped, and the phone alone can't tell. */
export const waitForJudgement = (flow: Flow): Flow =>
  flow.step === "answered" ? { ...flow, step: "judging" } : flow;

/** Right or wrong is shown; the learner goes on when ready. */
export const answerChecked = (flow: Flow): Flow =>
  flow.step === "answered" || flow.step === "judging" ? { ...flow, step: "reading" } : flow;

/** The learner may go on although a line still sounds. An open exercise stays open. */
export const release = (flow: Flow): Flow => (flow.step === "hearing" ? { ...flow, step: "reading" } : flow);

/** An exercise waits for its answer. */
export const isAsking = ({ step }: Flow) => ["answering", "answered", "judging"].includes(step);

/** The exercise at the end says what was right. */
export const isChecked = ({ items, step }: Flow) =>
  step === "reading" && ["choice", "arrange"].includes(items.at(-1)?.kind ?? "");

export function mainButton(flow: Flow) {
  const label =
    flow.step === "finished"
      ? "Completed"
      : flow.step === "answered" || flow.step === "judging"
        ? "Check"
        : "Continue";
  const enabled = flow.step === "reading" || flow.step === "answered" || flow.step === "finished";
  return { label, enabled, busy: flow.step === "judging" } as const;
}

/** Exercises come where a dialogue changes speaker or an article its paragraph, never two in a row. */
function chooseExercise(outline: Outline, flow: Flow, chance: Chance): Item | undefined {
  const last = outline.lines[flow.nextLine - 1]!;
  const next = outline.lines[flow.nextLine]!;
  const turns =
    outline.variant === "dialogue" ? last.speaker !== next.speaker : last.groupId !== next.groupId;
  if (flow.nextLine < 2 || !turns || flow.items.at(-1)?.kind !== "line") return undefined;

  const questions = outline.questions.get(last.groupId) ?? [];
  const lines = outline.linesToArrange.get(last.groupId) ?? [];
  const kinds = [
    ...(questions.length ? ["choice" as const] : []),
    ...(lines.length ? ["arrange" as const] : []),
  ];
  if (kinds.length === 0) return undefined;
  return pick(kinds, chance) === "choice"
    ? { kind: "choice", question: pick(questions, chance)! }
    : { kind: "arrange", line: pick(lines, chance)! };
}
