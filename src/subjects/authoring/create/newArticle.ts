import { makeAutoObservable, observableRef, reaction, runInAction, when } from "mobx";
import type { SaveProgress } from "../../../controls/index.ts";
import { untilAnswered } from "../../../journeys/untilAnswered.ts";
import type { Learner } from "../../../learner/learner.ts";
import { KEPT_AFTER, type LearnerStore } from "../../../learner/surroundings.ts";
import { translations } from "../../../learner/texts/translations.ts";
import { hasHan } from "../../../rules/chinese/chineseText.ts";
import { day, flag, type Of, text } from "../../../rules/records/kinds.ts";
import { field, optional, record } from "../../../rules/records/record.ts";
import { type ArticleLengths, limitsFor, typedLengths } from "../../../rules/texts/articleLengths.ts";
import { categoryNamed } from "../../../rules/texts/categories.ts";
import { newTextId, privateText } from "../../../rules/texts/texts.ts";
import { pause } from "../../../rules/time.ts";
import { type ArticleProperties, propertiesFault } from "../properties.ts";
import { NOT_CHINESE, SHOWN_FOR, TOO_MANY_LINES } from "../saving.ts";

/** What somebody has begun to write. */
const articleDraft = record("ArticleDraft", {
  title: field("title", text, ""),
  text: field("text", text, ""),
  category: optional("category", text),
  isDialogue: field("dialogue", flag, false),
  date: optional("date", day),
  /** Of the article that it was saved as. */
  id: optional("id", text),
  /** It went into the phone's outbox, and nobody knows yet what became of it. */
  isSent: field("sent", flag, false),
});
type ArticleDraft = Of<typeof articleDraft>;

const EMPTY: ArticleDraft = articleDraft.fromPhone({});
const DRAFT = "new article";

/** What is wrong with how long a typed text is; empty when nothing is. */
function lengthFault(label: string, length: number, limit: number): string {
  if (length === 0) return `${label} cannot be empty`;
  return length <= limit ? "" : `Length needs to be less than ${limit} characters`;
}

/** A new article. What is typed stays on the phone until it is saved or thrown away. */
export class NewArticle implements LearnerStore {
  readonly ready: Promise<void>;
  draft = EMPTY;
  /** Faults show once the author has tried to save. */
  hasTried = false;
  progress: SaveProgress = "waiting";
  readonly #learner: Learner;
  readonly #shownFor: number;
  readonly #stopKeeping: () => void;
  #stopWaiting = () => {};

  constructor(learner: Learner, shownFor = SHOWN_FOR) {
    this.#learner = learner;
    this.#shownFor = shownFor;
    makeAutoObservable(this, { ready: false, draft: observableRef }, { autoBind: true });
    this.ready = this.#takeUp();
    this.#stopKeeping = reaction(
      () => this.draft,
      () => void this.flush(),
      { delay: KEPT_AFTER },
    );
  }

  get limits(): ArticleLengths {
    return limitsFor(this.#learner.account.role);
  }

  /** Somebody closed the app before there was an answer, and there is still none. */
  get isOnItsWay() {
    return this.draft.isSent && this.progress === "waiting" && this.#learner.cloud.unsent > 0;
  }

  get properties(): ArticleProperties {
    const { category, isDialogue, date = this.#learner.clock.today } = this.draft;
    return { date, isDialogue, hskLevel: 0, ...(category !== undefined && { category }) };
  }

  get faults() {
    const { limits } = this;
    const { title, text: typed } = this.draft;
    const lengths = typedLengths(title, typed);
    return {
      title: lengthFault("Title", lengths.title, limits.title),
      text:
        lengthFault("Article", lengths.article, limits.article) ||
        (lengths.lines > limits.lines ? TOO_MANY_LINES : "") ||
        (hasHan(typed) ? "" : NOT_CHINESE),
      properties: propertiesFault(this.properties, false),
    };
  }

  get hasContent() {
    const { title, text: typed, category } = this.draft;
    return title.trim() !== "" || typed.trim() !== "" || category !== undefined;
  }

  change(changes: Partial<ArticleDraft>) {
    // Another text is another article.
    const { id: _, ...draft } = this.draft;
    this.draft = { ...draft, isSent: false, ...changes };
  }

  discard() {
    this.draft = EMPTY;
    this.hasTried = false;
    void this.flush();
  }

  /**
   * Answers with the id of the article and the tokens left; undefined when something is missing. Rejects when the
   * server didn't take it.
   */
  async save(): Promise<{ id: string; tokens: number } | undefined> {
    this.hasTried = true;
    const isBusy = this.progress !== "waiting" || this.isOnItsWay;
    if (isBusy || Object.values(this.faults).some((fault) => fault !== "")) return undefined;
    this.progress = "thinking";
    const { cloud, surroundings, textLists, uid } = this.#learner;
    const { date, isDialogue, category = "" } = this.properties;
    // Saved again after a restart, it becomes no second article.
    const { id = newTextId(surroundings.random) } = this.draft;
    const sent = (this.draft = { ...this.draft, id, isSent: true });
    const title = this.draft.title.trim();
    // The tap lets the browser load its language pack.
    const translator = this.#learner.use(translations);
    const isPrepared = translator.prepare();
    const longEnough = pause(this.#shownFor);
    try {
      const typed = this.draft.text.trim();
      // A full phone sends it all the same.
      await this.flush().catch(() => {});
      const tokens = await untilAnswered(
        cloud.act("createArticle", { id, title, text: typed, category, date, isDialogue }),
      );
      textLists.prepare({
        id,
        category: categoryNamed(category),
        titleWords: [title],
        traditionalTitle: title,
        englishTitle: title,
        hskLevel: 1,
        date,
        creatorId: uid,
      });
      void isPrepared.then(() => translator.fill(id));
      // The words stay in view until the article opens, though the phone needn't keep them any more.
      if (this.draft === sent) void surroundings.area("drafts").delete([DRAFT]);
      await longEnough;
      runInAction(() => (this.progress = "completed"));
      await pause(this.#shownFor);
      // What was typed meanwhile is another article.
      if (this.draft === sent) this.discard();
      return { id, tokens };
    } catch (error) {
      if (this.draft === sent) runInAction(() => (this.draft = { ...sent, isSent: false }));
      throw error;
    } finally {
      runInAction(() => (this.progress = "waiting"));
    }
  }

  /** The phone may put the app to sleep for good. */
  async flush() {
    const drafts = this.#learner.surroundings.area("drafts");
    if (this.hasContent) await drafts.put([[DRAFT, articleDraft.toPhone(this.draft)]]);
    else await drafts.delete([DRAFT]);
  }

  close() {
    this.#stopKeeping();
    this.#stopWaiting();
  }

  /** The app was closed before the answer came. */
  async #isSaved({ id }: ArticleDraft) {
    const { cloud } = this.#learner;
    const saved = id && (await cloud.read(privateText.at(id)).catch(() => null));
    if (saved) await this.flush();
    return Boolean(saved);
  }

  async #takeUp() {
    const storedDraft = await this.#learner.surroundings
      .area("drafts")
      .get(DRAFT)
      .catch(() => undefined);
    const draft = storedDraft && articleDraft.fromPhone(storedDraft);
    if (!draft || this.hasContent || (await this.#isSaved(draft))) return;
    runInAction(() => (this.draft = draft));
    if (!draft.id) return;
    // In a tunnel nobody could say whether it was saved, or it is still on its way.
    const { cloud } = this.#learner;
    this.#stopWaiting = when(
      () => cloud.online && cloud.unsent === 0,
      () => void this.#isSaved(draft).then((isSaved) => isSaved && this.draft === draft && this.discard()),
    );
  }
}

export const newArticle = (learner: Learner) => new NewArticle(learner);
