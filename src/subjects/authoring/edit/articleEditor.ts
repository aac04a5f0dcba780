import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { lengthsOf, limitsFor, wrongLength } from "../../../content/articleLengths.ts";
import { categoryNamed } from "../../../content/categories.ts";
import { type Data, flag, list, mapOf, type Of, text as anyText } from "../../../content/kinds.ts";
import { optional, record, sparse } from "../../../content/record.ts";
import { type LearningText, newGroupIds, newLineIds } from "../../../content/texts.ts";
import { pause } from "../../../content/time.ts";
import type { SaveProgress } from "../../../controls/index.ts";
import { untilAnswered } from "../../../controls/overlays/untilAnswered.ts";
import type { Learner } from "../../../data/learner.ts";
import { translations } from "../../../data/texts/translations.ts";
import { type ArticleProperties, propertiesFault } from "../properties.ts";
import { SHOWN_FOR } from "../saving.ts";
import { tokensOf } from "../tokens.ts";
import {
  isQuestionChanged,
  loadedQuestion,
  type QuestionEdit,
  questionFault,
  savedQuestion,
} from "./questions.ts";
import {
  changeOf,
  classifyUpdate,
  type EditorSection,
  chineseOf,
  type LineEdits,
  loadedSection,
  needsServer,
  newSection,
  pinyinFault,
  rebuildLine,
  translationOf,
  type UpdateKind,
  withoutEmpty,
} from "./sections.ts";

/** What the phone keeps of an open editor: for each line what was typed. */
const keptSection = record("KeptSection", {
  /** Undefined for a new line. */
  id: optional("id", anyText),
  edits: sparse("edits", mapOf(anyText), {}),
  refresh: sparse("refresh", flag, false),
});
const keptEdits = record("KeptEdits", { sections: optional("sections", list(keptSection)) });
type KeptSection = Of<typeof keptSection>;

const NAMES = {
  title: "Title",
  article: "Article",
  titleTranslation: "Title translation",
  articleTranslation: "Article translation",
};

/** A text while it is edited. Nothing is saved before the author says so. */
export class ArticleEditor {
  readonly text: LearningText;
  sections: readonly EditorSection[];
  questions: readonly QuestionEdit[];
  properties: ArticleProperties;
  progress: SaveProgress = "waiting";
  /** Saved, deleted or thrown away: nothing is left to ask about. */
  isDone = false;
  /** Why nothing was saved. */
  message = "";
  readonly #learner: Learner;
  readonly #loaded: ArticleProperties;
  readonly #shownFor: number;
  #nextKey: number;

  constructor(learner: Learner, text: LearningText, shownFor = SHOWN_FOR) {
    this.#learner = learner;
    this.#shownFor = shownFor;
    this.text = text;
    this.sections = text.sentences.map(loadedSection);
    this.#nextKey = this.sections.length;
    this.questions = (text.choiceQuestions ?? []).map(loadedQuestion);
    this.#loaded = this.properties = {
      date: text.date,
      category: categoryNamed(text.category),
      isDialogue: text.sentences.some((line) => line.speaker !== undefined),
      hskLevel: text.hskLevel,
    };
    makeAutoObservable(
      this,
      {
        text: false,
        sections: observableRef,
        questions: observableRef,
        properties: observableRef,
      },
      { autoBind: true },
    );
  }

  get limits() {
    return limitsFor(this.text.learningTextType === "lesson" ? "admin" : this.#learner.account.role);
  }

  get lengths() {
    return lengthsOf(
      this.sections.map((section) => {
        const translation = translationOf(section).trim();
        const isMissing = translation === "" && (section.line.failed || section !== this.sections[0]);
        return { tSimplified: [chineseOf(section).trim()], translation, failed: isMissing };
      }),
    );
  }

  /** The first length that is wrong, in a sentence. */
  get lengthFault(): string {
    const name = wrongLength(this.lengths, this.limits);
    if (!name) return "";
    return this.lengths[name] === 0
      ? `${NAMES[name]} cannot be empty`
      : `${NAMES[name]} length cannot exceed ${this.limits[name]} characters`;
  }

  get fault(): string {
    const wrong = this.sections.map(pinyinFault).find((fault) => fault !== "");
    const question = this.questions.map(questionFault).find((fault) => fault !== "");
    return this.lengthFault || propertiesFault(this.properties, true) || wrong || question || "";
  }

  get kind(): UpdateKind {
    const sections = withoutEmpty(this.sections);
    const left = new Set(sections.map(({ key }) => key));
    const { date, category, hskLevel, isDialogue } = this.properties;
    const loaded = this.#loaded;
    const kind = classifyUpdate({
      changes: sections.map(changeOf),
      questionsChanged: this.questions.some(isQuestionChanged),
      propertiesChanged: date !== loaded.date || category !== loaded.category || hskLevel !== loaded.hskLevel,
      deleted: this.text.sentences.filter((_, key) => !left.has(key)).length,
    });
    // Who speaks is found out by the server.
    return isDialogue === loaded.isDialogue || kind === "simplified" ? kind : "refresh";
  }

  get hasChanges() {
    return !this.isDone && this.progress === "waiting" && this.kind !== "none";
  }

  end() {
    this.isDone = true;
  }

  get needsToken() {
    return needsServer(this.kind);
  }

  get tokens() {
    return tokensOf(this.#learner);
  }

  edit(key: number, edits: LineEdits) {
    this.#change(key, (section) => ({ ...section, edits: { ...section.edits, ...edits } }));
  }

  /** Opens a line, or closes it. One that has lost its Chinese text goes. */
  toggle(key: number) {
    const place = this.sections.findIndex((section) => section.key === key);
    const section = this.sections[place];
    if (!section) return;
    const isEmpty = section.isOpen && chineseOf(section).trim() === "";
    if (isEmpty && place > 0) this.sections = this.sections.filter((one) => one !== section);
    else this.#change(key, (one) => ({ ...one, isOpen: !one.isOpen }));
  }

  setRefresh(key: number, refresh: boolean) {
    this.#change(key, (section) => ({ ...section, refresh }));
  }

  setMatches(key: number, matches: EditorSection["matches"]) {
    this.#change(key, (section) => ({ ...section, matches }));
  }

  /** An empty line before the one at this place, to be typed into at once. */
  addLine(place: number) {
    const before = this.sections[place - 1];
    const added = newSection(this.#nextKey++, place > 1 && before ? before.line : {});
    this.sections = this.sections.toSpliced(place, 0, added);
  }

  setProperties(changes: Partial<ArticleProperties>) {
    this.properties = { ...this.properties, ...changes };
  }

  editQuestion(place: number, changes: Partial<QuestionEdit>) {
    this.questions = this.questions.with(place, { ...this.questions[place]!, ...changes });
  }

  /** Has the words of the whole text looked up again. */
  refreshAll() {
    this.sections = this.sections.map((section) => ({ ...section, refresh: true }));
  }

  /**
   * Answers with the tokens that are left, or null when something is wrong and `message` says what. Rejects when the
   * server didn't take it: then everything stays as it was typed.
   */
  async save(): Promise<number | null> {
    if (this.progress !== "waiting") return null;
    const sections = withoutEmpty(this.sections).map((section) => ({ ...section, isOpen: false }));
    if (this.fault) {
      this.message = "Please correct errors before uploading";
      return null;
    }
    const { kind } = this;
    this.message = "";
    this.sections = sections;
    this.progress = "thinking";
    const longEnough = pause(this.#shownFor);
    const translator = this.#learner.use(translations);
    const isPrepared = sections.some(({ line }) => line.failed) ? translator.prepare() : undefined;
    try {
      const left = kind === "none" ? this.tokens : await this.#send(kind, sections);
      if (kind !== "none") void isPrepared?.then(() => translator.fill(this.text.textId));
      this.end();
      await longEnough;
      runInAction(() => (this.progress = "completed"));
      await pause(this.#shownFor);
      return left;
    } finally {
      runInAction(() => (this.progress = "waiting"));
    }
  }

  #send(kind: UpdateKind, sections: readonly EditorSection[]) {
    const { textId } = this.text;
    const { random } = this.#learner.surroundings;
    const { category, hskLevel, date, isDialogue } = this.properties;
    const used = new Set(this.text.sentences.map((line) => line.id.slice(textId.length + 1)));
    const groups = new Set(this.text.sentences.map((line) => line.groupId.slice(textId.length + 1)));
    const ids = newLineIds(sections.length, used, random);
    const groupIds = newGroupIds(sections.length, groups, random);
    const lines = sections.map((section, place) => {
      const line = rebuildLine(section, `${textId}_${ids[place]}`);
      return section.isNew ? { ...line, groupId: `${textId}_${groupIds[place]}` } : line;
    });
    const saved = this.#learner.cloud.act("updateArticle", {
      id: textId,
      hskLevel,
      date,
      category: category ?? "",
      isDialogue,
      sentences: lines,
      ...(this.questions.some(isQuestionChanged) && {
        choiceQuestions: this.questions.map(savedQuestion),
      }),
      ...(needsServer(kind) && { sections: sections.map(changeOf) }),
    });
    return untilAnswered(saved);
  }

  /** For the phone, which may close the app at any time; undefined when nothing was typed. */
  toKeep(): Data | undefined {
    if (this.isDone || this.kind === "none") return undefined;
    const sections = this.sections.map(
      ({ isNew, line, edits, refresh }): KeptSection =>
        ({ ...(!isNew && { id: line.id }), edits: { ...edits }, refresh }) as KeptSection,
    );
    return keptEdits.toPhone({ sections } as Of<typeof keptEdits>);
  }

  /** Takes up what was typed, unless the text has changed meanwhile. */
  takeUp(kept: unknown) {
    const { sections = [] } = keptEdits.fromPhone(kept) as Of<typeof keptEdits>;
    const keys = new Map(this.text.sentences.map((line, key) => [line.id, key]));
    if (sections.length === 0 || sections.some(({ id }) => id !== undefined && !keys.has(id))) return;
    this.sections = sections.map(({ id, edits, refresh }) => {
      const key = id === undefined ? undefined : keys.get(id)!;
      const section =
        key === undefined ? newSection(this.#nextKey++, {}) : loadedSection(this.text.sentences[key]!, key);
      return { ...section, edits, refresh };
    });
  }

  #change(key: number, change: (section: EditorSection) => EditorSection) {
    this.sections = this.sections.map((section) => (section.key === key ? change(section) : section));
  }
}
