import { reaction } from "mobx";
import type { Learner } from "../../../learner/learner.ts";
import { KEPT_AFTER, type LearnerStore } from "../../../learner/surroundings.ts";
import type { LearningText } from "../../../rules/texts/texts.ts";
import { ArticleEditor, wasOnItsWay } from "./articleEditor.ts";

/** Keeps what is typed in an open editor on the phone, which may close the app at any time. */
class OpenEditors implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #learner: Learner;
  #open: ArticleEditor | undefined;
  #stopKeeping = () => {};

  constructor(learner: Learner) {
    this.#learner = learner;
  }

  /** Until an update has arrived the text is as it was before: whoever went on from there would save it twice. */
  async isOnItsWay(textId: string): Promise<boolean> {
    return this.#learner.cloud.unsent > 0 && wasOnItsWay(await this.#keptOf(textId));
  }

  async open(text: LearningText): Promise<ArticleEditor> {
    const editor = new ArticleEditor(this.#learner, text);
    const storedEdits = await this.#keptOf(text.textId);
    if (storedEdits) editor.takeUp(storedEdits);
    this.#open = editor;
    this.#stopKeeping();
    this.#stopKeeping = reaction(
      () => [editor.rows, editor.questions, editor.properties, editor.progress],
      () => void this.flush(),
      { delay: KEPT_AFTER },
    );
    return editor;
  }

  async flush() {
    if (!this.#open) return;
    const [key, kept] = [keyOf(this.#open.text.textId), this.#open.toKeep()];
    if (kept) await this.#drafts.put([[key, kept]]);
    else await this.#drafts.delete([key]);
  }

  /** Saved, or thrown away on purpose. */
  async forget(editor: ArticleEditor) {
    if (this.#open === editor) this.#open = undefined;
    await this.#drafts.delete([keyOf(editor.text.textId)]);
  }

  close() {
    this.#stopKeeping();
  }

  #keptOf(textId: string) {
    return this.#drafts.get(keyOf(textId)).catch(() => undefined);
  }

  get #drafts() {
    return this.#learner.surroundings.area("drafts");
  }
}

const keyOf = (textId: string) => `edit ${textId}`;

export const openEditors = (learner: Learner) => new OpenEditors(learner);
