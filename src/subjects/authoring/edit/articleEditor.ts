import { makeAutoObservable, observableRef, runInAction } from "mobx";
import type { SaveProgress } from "../../../controls/index.ts";
import { untilAnswered } from "../../../journeys/untilAnswered.ts";
import type { Learner } from "../../../learner/learner.ts";
import { textRepository } from "../../../learner/texts/textRepository.ts";
import { translations } from "../../../learner/texts/translations.ts";
import { hasHan } from "../../../rules/chinese/chineseText.ts";
import {
  type Data,
  day,
  flag,
  list,
  mapOf,
  type Of,
  text as anyText,
  whole,
} from "../../../rules/records/kinds.ts";
import { optional, record, sparse } from "../../../rules/records/record.ts";
import { lengthsOf, limitsFor, wrongLength } from "../../../rules/texts/articleLengths.ts";
import { categoryNamed } from "../../../rules/texts/categories.ts";
import { asFound, joinedQuestions, sideBySide, whoseLine } from "../../../rules/texts/joining.ts";
import {
  characterDecomposition,
  choiceQuestion,
  dialogueLine,
  type LearningText,
  newGroupIds,
  newLineIds,
} from "../../../rules/texts/texts.ts";
import { pause } from "../../../rules/time.ts";
import { type ArticleProperties, propertiesFault } from "../properties.ts";
import { NOT_CHINESE, SHOWN_FOR, TOO_MANY_LINES } from "../saving.ts";
import { isOutOfTokens } from "../tellTokens.ts";
import {
  changeOf,
  classifyUpdate,
  editedFields,
  type EditorRow,
  fieldsBeside,
  chineseOf,
  type LineEdits,
  loadedRow,
  needsServer,
  newRow,
  pinyinFault,
  rebuildLine,
  translationOf,
  typedInto,
  type UpdateKind,
  withoutEmpty,
} from "./editorRows.ts";
import {
  isQuestionChanged,
  loadedQuestion,
  type QuestionEdit,
  questionFault,
  savedQuestion,
} from "./questions.ts";

/** What the phone keeps of an open editor: for each line what was typed. */
const keptRow = record("KeptSection", {
  /** Undefined for a new line. */
  id: optional("id", anyText),
  edits: sparse("edits", mapOf(anyText), {}),
  refresh: sparse("refresh", flag, false),
  clashes: sparse("clashes", flag, false),
  matches: optional("matches", list(characterDecomposition)),
});
const keptEdits = record("KeptEdits", {
  rows: optional("sections", list(keptRow)),
  /** The lines and questions as the author found them. */
  begun: optional("begun", list(dialogueLine)),
  begunQuestions: optional("begunQuestions", list(choiceQuestion)),
  questions: optional("questions", list(choiceQuestion)),
  sent: optional("sent", list(anyText)),
  isOnItsWay: sparse("isOnItsWay", flag, false),
  date: optional("date", day),
  category: optional("category", anyText),
  isDialogue: optional("isDialogue", flag),
  hskLevel: optional("hskLevel", whole),
});
type KeptRow = Of<typeof keptRow>;

const NAMES = {
  title: "Title",
  article: "Article",
  titleTranslation: "Title translation",
  articleTranslation: "Article translation",
};

/** The app was closed, or the page left, while an update waited for the server's answer. */
export const wasOnItsWay = (storedEdits: unknown) => keptEdits.fromPhone(storedEdits).isOnItsWay;

/** A text while it is edited. Nothing is saved before the author says so. */
export class ArticleEditor {
  readonly text: LearningText;
  rows: readonly EditorRow[];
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
  /** New ids of lines that are on their way. Whoever finds them in the text knows that it was saved. */
  #sent: readonly string[] = [];
  #nextKey: number;

  constructor(learner: Learner, text: LearningText, shownFor = SHOWN_FOR) {
    this.#learner = learner;
    this.#shownFor = shownFor;
    this.text = text;
    this.rows = text.sentences.map(loadedRow);
    this.#nextKey = this.rows.length;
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
        rows: observableRef,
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
      this.rows.map((row) => {
        const translation = translationOf(row).trim();
        return { tSimplified: [chineseOf(row).trim()], translation, failed: translation === "" };
      }),
    );
  }

  /** The first length that is wrong, in a sentence. */
  get lengthFault(): string {
    const name = wrongLength(this.lengths, this.limits);
    if (!name) return "";
    if (name === "lines") return TOO_MANY_LINES;
    return this.lengths[name] === 0
      ? `${NAMES[name]} cannot be empty`
      : `${NAMES[name]} length cannot exceed ${this.limits[name]} characters`;
  }

  get fault(): string {
    const wrong = this.rows.map(pinyinFault).find((fault) => fault !== "");
    const question = this.questions.map(questionFault).find((fault) => fault !== "");
    const clashes = [...this.rows, ...this.questions].some((one) => one.clashes);
    return (
      (clashes ? "Choose what stays where somebody else changed the same" : "") ||
      this.lengthFault ||
      (this.rows.slice(1).some((row) => hasHan(chineseOf(row))) ? "" : NOT_CHINESE) ||
      propertiesFault(this.properties, true) ||
      wrong ||
      question ||
      ""
    );
  }

  get kind(): UpdateKind {
    const rows = withoutEmpty(this.rows);
    const left = new Set(rows.map(({ key }) => key));
    const { isDialogue, ...others } = this.#changedProperties;
    const kind = classifyUpdate({
      changes: rows.map(changeOf),
      questionsChanged: this.questions.some(isQuestionChanged),
      propertiesChanged: Object.keys(others).length > 0,
      deleted: this.text.sentences.filter((_, key) => !left.has(key)).length,
    });
    // Who speaks is found out by the server.
    return isDialogue === undefined || kind === "simplified" ? kind : "refresh";
  }

  /** Only these are saved: the others may have been changed by somebody else. */
  get #changedProperties(): Partial<ArticleProperties> {
    const changed = Object.entries(this.properties).filter(
      ([name, value]) => value !== this.#loaded[name as keyof ArticleProperties],
    );
    return Object.fromEntries(changed);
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

  get isOutOfTokens() {
    return isOutOfTokens(this.#learner);
  }

  edit(key: number, newEdits: LineEdits) {
    this.#change(key, (row) => ({ ...row, edits: typedInto(row, newEdits) }));
  }

  /** Opens a line, or closes it. One that has lost its Chinese text goes. */
  toggle(key: number) {
    const index = this.rows.findIndex((row) => row.key === key);
    const row = this.rows[index];
    if (!row) return;
    const isEmpty = row.isOpen && chineseOf(row).trim() === "";
    if (isEmpty && index > 0) this.rows = this.rows.filter((one) => one !== row);
    else this.#change(key, (one) => ({ ...one, isOpen: !one.isOpen }));
  }

  setRefresh(key: number, refresh: boolean) {
    this.#change(key, (row) => ({ ...row, refresh }));
  }

  setMatches(key: number, matches: EditorRow["matches"]) {
    this.#change(key, (row) => ({ ...row, matches }));
  }

  /** An empty line before the one at this place, to be typed into at once. */
  addLine(index: number) {
    const before = this.rows[index - 1];
    const added = newRow(this.#nextKey++, index > 1 && before ? before.line : {});
    this.rows = this.rows.toSpliced(index, 0, added);
  }

  /** Where two people changed the same line: whose stays. */
  settle(key: number, isMine: boolean) {
    const row = this.rows.find((one) => one.key === key)!;
    const isLeft = isMine ? chineseOf(row).trim() !== "" || row === this.rows[0] : !row.isNew;
    if (!isLeft) this.rows = this.rows.filter((one) => one !== row);
    else this.#change(key, (one) => (isMine ? { ...one, clashes: false } : loadedRow(one.line, key)));
  }

  setProperties(changes: Partial<ArticleProperties>) {
    this.properties = { ...this.properties, ...changes };
  }

  settleQuestion(index: number, isMine: boolean) {
    const { stored, edited } = this.questions[index]!;
    this.editQuestion(index, { edited: isMine ? edited : stored, clashes: false });
  }

  editQuestion(index: number, changes: Partial<QuestionEdit>) {
    this.questions = this.questions.with(index, { ...this.questions[index]!, ...changes });
  }

  /** Has the words of the whole text looked up again. */
  refreshAll() {
    this.rows = this.rows.map((row) => ({ ...row, refresh: true }));
  }

  /**
   * Answers with the tokens that are left, undefined when nothing had to be sent, or null when something is wrong and
   * `message` says what. Rejects when the server didn't take it: then everything stays as it was typed.
   */
  async save(): Promise<number | undefined | null> {
    if (this.progress !== "waiting") return null;
    const rows = withoutEmpty(this.rows).map((row) => ({ ...row, isOpen: false }));
    if (this.fault) {
      this.message = "Please correct errors before uploading";
      return null;
    }
    const { kind } = this;
    this.message = "";
    this.rows = rows;
    this.progress = "thinking";
    const longEnough = pause(this.#shownFor);
    const translator = this.#learner.use(translations);
    const isPrepared = rows.some((row) => !translationOf(row).trim()) ? translator.prepare() : undefined;
    try {
      const left = kind === "none" ? undefined : await this.#send(kind, rows);
      if (kind !== "none") void isPrepared?.then(() => translator.fill(this.text.textId));
      this.end();
      // A text opens from the phone's copy, where the reader has to find it as it is now.
      if (kind !== "none")
        await this.#learner
          .use(textRepository)
          .findNewest(this.text.textId)
          .catch(() => {});
      await longEnough;
      runInAction(() => (this.progress = "completed"));
      await pause(this.#shownFor);
      return left;
    } finally {
      runInAction(() => (this.progress = "waiting"));
    }
  }

  /** The lines that the author found. */
  get #begun() {
    const { filledIn } = this.#learner.use(translations);
    return this.text.sentences.map((line) => asFound(filledIn(line)));
  }

  #send(kind: UpdateKind, rows: readonly EditorRow[]) {
    const { textId } = this.text;
    const { random } = this.#learner.surroundings;
    const used = new Set(this.text.sentences.map((line) => line.id.slice(textId.length + 1)));
    const groups = new Set(this.text.sentences.map((line) => line.groupId.slice(textId.length + 1)));
    const ids = newLineIds(rows.length, used, random);
    const groupIds = newGroupIds(rows.length, groups, random);
    const { filledIn } = this.#learner.use(translations);
    const lines = rows.map((row, index) => {
      // Other words need another translation.
      const found = editedFields(row).chinese ? row : { ...row, line: filledIn(row.line) };
      const line = rebuildLine(found, `${textId}_${ids[index]}`);
      return row.isNew ? { ...line, groupId: `${textId}_${groupIds[index]}` } : line;
    });
    const found = this.text.sentences.map(({ id }) => id);
    this.#sent = lines.flatMap(({ id }) => (found.includes(id) ? [] : id));
    const saved = this.#learner.cloud.act("updateArticle", {
      id: textId,
      ...this.#changedProperties,
      sentences: lines,
      begun: this.#begun,
      ...(this.questions.some(isQuestionChanged) && {
        choiceQuestions: this.questions.map(savedQuestion),
        begunQuestions: this.questions.map(({ stored }) => stored),
      }),
      ...(needsServer(kind) && { sections: rows.map(changeOf) }),
    });
    return untilAnswered(saved);
  }

  /** For the phone, which may close the app at any time; undefined when nothing was typed. */
  toKeep(): Data | undefined {
    if (this.isDone || this.kind === "none") return undefined;
    const rows = this.rows.map(({ isNew, line, edits, refresh, clashes = false, matches }): KeptRow => ({
      ...(!isNew && { id: line.id }),
      ...(matches && { matches }),
      edits: { ...edits } as KeptRow["edits"],
      refresh,
      clashes,
    }));
    return keptEdits.toPhone({
      ...this.#changedProperties,
      rows,
      begun: this.#begun,
      // Where nobody has chosen yet, it clashes again after a restart.
      begunQuestions: this.questions.map(({ stored, clashes }) =>
        clashes ? { ...stored, question: "" } : stored,
      ),
      questions: this.questions.map(({ edited }) => edited),
      sent: this.#sent,
      isOnItsWay: this.progress === "thinking",
    });
  }

  /** Takes up what was typed, also when somebody else has changed the text since. */
  takeUp(storedEdits: unknown) {
    const {
      rows = [],
      begun,
      begunQuestions = [],
      questions = [],
      sent = [],
      isOnItsWay: _,
      ...properties
    } = keptEdits.fromPhone(storedEdits);
    // The app was closed before the answer came.
    if (this.text.sentences.some(({ id }) => sent.includes(id))) return;
    this.properties = { ...this.properties, ...properties };
    const stored = this.questions.map((question) => question.stored);
    this.questions = joinedQuestions(begunQuestions, questions, stored).map(
      ({ theirs, mine = theirs, clashes }) => ({ ...loadedQuestion(theirs), edited: mine, clashes }),
    );
    if (rows.length > 0) this.#join(begun ?? this.text.sentences, rows);
  }

  #join(oldLines: LearningText["sentences"], keptRows: readonly KeptRow[]) {
    const oldLineById = new Map(oldLines.map((line) => [line.id, line]));
    const rowByLine = new Map(
      keptRows.flatMap(({ id, ...edited }) => {
        const line = id === undefined ? newRow(0, {}).line : oldLineById.get(id);
        if (!line) return [];
        const row = { ...loadedRow(line, 0), isNew: id === undefined, ...edited };
        return [[rebuildLine(row, line.id), row] as const];
      }),
    );
    const keys = new Map(this.text.sentences.map((line, key) => [line, key]));
    const rows: EditorRow[] = [];
    for (const meeting of sideBySide(oldLines, [...rowByLine.keys()], this.text.sentences)) {
      const { mine, theirs } = meeting;
      const whose = whoseLine(meeting);
      const own = mine && rowByLine.get(mine);
      const before = rows.length > 1 ? rows.at(-1)!.line : {};
      const row = theirs ? loadedRow(theirs, keys.get(theirs)!) : newRow(this.#nextKey++, before);
      if (whose === "theirs") {
        if (theirs) rows.push({ ...row, refresh: own?.refresh ?? false });
      } else if (own || whose === "clash") {
        const { refresh = false, matches, clashes = false } = own ?? {};
        const edits =
          whose === "mine" ? own!.edits : own && mine ? fieldsBeside(own, mine, theirs) : { chinese: "" };
        const isClash = clashes || whose === "clash";
        rows.push({ ...row, edits, refresh, clashes: isClash, ...(matches && { matches }) });
      }
    }
    this.rows = rows;
  }

  #change(key: number, change: (row: EditorRow) => EditorRow) {
    this.rows = this.rows.map((row) => (row.key === key ? change(row) : row));
  }
}
