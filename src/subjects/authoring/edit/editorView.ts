import { makeAutoObservable, observableRef } from "mobx";
import type { Learner } from "../../../learner/learner.ts";
import type { DialogueLine } from "../../../rules/texts/texts.ts";
import type { WordHere } from "../../../rules/words/wordHere.ts";
import { indexText } from "../../exercises/index.ts";
import { ReadingStyle, variantOf } from "../../reader/index.ts";
import type { ArticleEditor } from "./articleEditor.ts";
import { changeOf, type EditorRow } from "./editorRows.ts";
import { isQuestionChanged } from "./questions.ts";
import styles from "./LineCard.module.css";

interface TappedWord {
  readonly line: DialogueLine;
  readonly index: number;
  readonly here: WordHere;
}

/** What the editor shows of a text besides its lines. Nothing of it is saved with the text. */
export class EditorView {
  readonly style: ReadingStyle;
  readonly isAdmin: boolean;
  showsTechnical = false;
  showsQuestions: boolean;
  showsExerciseOptions = false;
  addsLines = false;
  tapped: TappedWord | undefined;
  /** The line whose matches are open. */
  matched: number | undefined;
  /** Lines with their words and literal translation below. */
  details: ReadonlySet<number> = new Set();
  readonly #inExercises: ReadonlySet<string>;

  constructor(learner: Learner, { text, questions }: Pick<ArticleEditor, "text" | "questions">) {
    // Nothing can be saved before somebody has chosen, or has mended what they began to change.
    this.showsQuestions = questions.some((question) => question.clashes || isQuestionChanged(question));
    this.style = new ReadingStyle(learner, variantOf(text), { ofEditor: true });
    this.isAdmin = learner.account.role === "admin";
    const lines = this.isAdmin ? [...indexText(text).linesByWord.values()] : [];
    this.#inExercises = new Set(lines.flatMap((ids) => [...ids]));
    makeAutoObservable(
      this,
      { style: false, isAdmin: false, tapped: observableRef, details: observableRef },
      { autoBind: true },
    );
  }

  toggle(option: "showsTechnical" | "showsQuestions" | "showsExerciseOptions" | "addsLines") {
    this[option] = !this[option];
  }

  tap(word: TappedWord | undefined) {
    this.tapped = word;
  }

  openMatches(key: number | undefined) {
    this.matched = key;
  }

  isBrokenDown(key: number) {
    return this.showsTechnical && this.details.has(key);
  }

  toggleDetails(key: number) {
    const others = [...this.details].filter((one) => one !== key);
    this.details = new Set(this.details.has(key) ? others : [...others, key]);
  }

  /** For administrators: lines that exercises can use, and those that still lack a translation. */
  toneOf(row: EditorRow): string | undefined {
    if (!this.showsTechnical) return undefined;
    if (this.#inExercises.has(row.line.id)) return styles.used;
    return row.line.failed && changeOf(row) === "noChanges" ? styles.failed : undefined;
  }
}
