/*
 * Holds the state of the feedback form and takes a report from the first word to the cloud.
 * Opening loads the draft stored for that request and then takes a picture of the page; changes to
 * the draft are stored after a delay. Sending writes the report first, then hands over the picture
 * separately and deletes the draft, which is put back if the cloud refuses. Progress guards these
 * steps: only while it is "waiting" can a report be sent or a draft be stored by dismiss and
 * flush.
 */
import { makeAutoObservable, observableRef, reaction, runInAction } from "mobx";
import { ERROR_TAGS } from "../../../cloud/errorReport.ts";
import { uploadFile } from "../../../cloud/uploads.ts";
import type { SaveProgress } from "../../../controls/index.ts";
import type { FeedbackRequest } from "../../../journeys/feedbackRequest.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { phoneIsOffline } from "../../../learner/cloud/phoneIsOffline.ts";
import { interfaceTexts } from "../../../learner/interfaceTextStore.ts";
import type { Learner } from "../../../learner/learner.ts";
import { KEPT_AFTER, type LearnerStore } from "../../../learner/surroundings.ts";
import { FEEDBACK_TYPES } from "../../../rules/records/codes.ts";
import { type Of, flag, oneOf, text } from "../../../rules/records/kinds.ts";
import { field, record } from "../../../rules/records/record.ts";
import { feedbackThread } from "../../../rules/support/feedback.ts";
import { pause, within } from "../../../rules/time.ts";
import { APP_VERSION } from "../../../rules/version.ts";
import { PicturesOnTheirWay } from "./picturesOnTheirWay.ts";

/** What somebody has begun to write about a screen. */
const feedbackDraft = record("FeedbackDraft", {
  text: field("text", text, ""),
  type: field("type", oneOf(FEEDBACK_TYPES), "feedback"),
  withPicture: field("with_picture", flag, true),
});
interface FeedbackDraft extends Of<typeof feedbackDraft> {}

/** The form tells that a report has arrived, unless that takes longer. */
const ARRIVAL_TIMEOUT = 4_000;
/**
 * Milliseconds for which the button shows that the report was sent before the form closes.
 */
const DONE_SHOWN = 700;

/** What the form needs of the browser; tests bring their own. */
export interface FormHelpers {
  takePicture(): Promise<Blob | null>;
  readonly uploadFile: typeof uploadFile;
}

const helpers: FormHelpers = {
  // Imported at the first picture, so the drawing code is not loaded with the form.
  takePicture: async () => (await import("./pagePicture.ts")).takePagePicture(),
  uploadFile,
};

/** The form for problems, ideas and feedback. What is written stays with what it is about until it is sent. */
export class FeedbackForm implements LearnerStore {
  readonly ready = Promise.resolve();
  /** Undefined while the form is closed. */
  request: Required<FeedbackRequest> | undefined;
  draft: FeedbackDraft = feedbackDraft.fromPhone({});
  progress: SaveProgress = "waiting";
  /** Address of the picture of the page, once it is taken. */
  picture: string | null = null;
  readonly #learner: Learner;
  readonly #helpers: FormHelpers;
  readonly #pictures: PicturesOnTheirWay;
  readonly #stopKeeping: () => void;
  /**
   * The picture of the latest opening. It is a promise so that send can pass it on before it is
   * ready.
   */
  #taking: Promise<Blob | null> = Promise.resolve(null);

  constructor(learner: Learner, services = helpers) {
    this.#learner = learner;
    this.#helpers = services;
    this.#pictures = new PicturesOnTheirWay(learner, services.uploadFile);
    makeAutoObservable(
      this,
      { request: observableRef, draft: observableRef, ready: false },
      { autoBind: true },
    );
    // The delay gathers quick changes into one write. It fires because change replaces the draft
    // object instead of altering it.
    this.#stopKeeping = reaction(
      () => this.draft,
      () => void this.flush(),
      { delay: KEPT_AFTER },
    );
  }

  async open(request: Required<FeedbackRequest>) {
    // A draft that can't be read counts as none, so the form still opens.
    const storedDraft = await this.#drafts.get(draftKey(request)).catch(() => undefined);
    const draft = feedbackDraft.fromPhone(storedDraft ?? { type: kindAtFirst(request) });
    runInAction(() => {
      this.request = request;
      this.draft = draft;
      this.progress = "waiting";
      this.#forgetPicture();
    });
    const taking = this.#helpers.takePicture().catch((error: unknown) => {
      this.#learner.surroundings.reportError("page picture", error);
      return null;
    });
    this.#taking = taking;
    const picture = await taking;
    // If the form was opened again meanwhile, this picture belongs to the earlier opening and is
    // dropped.
    if (taking !== this.#taking || !picture) return;
    runInAction(() => (this.picture = URL.createObjectURL(picture)));
  }

  get canSend() {
    return this.draft.text.trim() !== "";
  }

  change(changes: Partial<FeedbackDraft>) {
    this.draft = { ...this.draft, ...changes };
  }

  dismiss() {
    // While a report is being sent the form can't be dismissed; send closes it or makes it usable
    // again.
    if (!this.request || this.progress === "thinking") return;
    if (this.progress === "waiting") void this.#keep(this.request, this.draft);
    this.request = undefined;
  }

  /** The phone may put the app to sleep for good. */
  async flush() {
    if (this.request && this.progress === "waiting") await this.#keep(this.request, this.draft);
  }

  close() {
    this.#stopKeeping();
    this.#forgetPicture();
  }

  async send() {
    // Both are held from here on, because the form may show another request by the time the awaits
    // are over.
    const { request, draft } = this;
    if (!request || !this.canSend || this.progress !== "waiting") return;
    this.progress = "thinking";
    // Short enough to be read out.
    const id = crypto.randomUUID().slice(0, 13);
    const { kept, delivered } = this.#write(feedbackThread.at(id), request, draft);
    try {
      await kept;
      // Not awaited: a slow or failing picture must not hold up the report, which is already kept.
      if (draft.withPicture) void this.#sendPicture(id, this.#taking);
      // On a full phone the draft may stay.
      await this.#keep(request, undefined).catch(() => {});
      // Offline the limit is 0, so nobody waits for an arrival that can't come. A refusal within
      // the limit goes to the catch below.
      const hasArrived = await within(
        delivered.then(() => true),
        phoneIsOffline() ? 0 : ARRIVAL_TIMEOUT,
      );
      if (hasArrived) {
        runInAction(() => (this.progress = "completed"));
        await pause(DONE_SHOWN);
      } else {
        journeys().tell("Kept on your phone. It is sent as soon as you are online.");
        // The form is closed by then, so a late refusal stores the draft again for the next
        // opening.
        delivered.catch(() => this.#refused(request, draft));
      }
      // Closes only the request that was sent, not another one opened in the meantime.
      if (this.request === request) runInAction(() => (this.request = undefined));
      // The button said it too, but closes with the form.
      if (hasArrived) journeys().tell("Your feedback was sent. Thank you!");
    } catch {
      this.#refused(request, draft);
      runInAction(() => (this.progress = "waiting"));
    }
  }

  get #drafts() {
    return this.#learner.surroundings.area("drafts");
  }

  /**
   * The screen is sent as its text, not its code: in the tests "g764" becomes "Learning path". The
   * version follows the details, so none of them can replace it.
   */
  #write(
    path: string,
    { screen, details }: Required<FeedbackRequest>,
    { text: written, type }: FeedbackDraft,
  ) {
    const { uid, cloud } = this.#learner;
    return cloud.write({
      do: "set",
      path,
      data: feedbackThread.part({
        feedback: written,
        type,
        screen: this.#learner.use(interfaceTexts).lookUp(screen),
        data: { ...details, appVersion: APP_VERSION },
        userId: uid,
        tabState: "active",
      }),
    });
  }

  async #sendPicture(report: string, taking: Promise<Blob | null>) {
    try {
      const picture = await taking;
      if (picture) await this.#pictures.add(report, picture);
    } catch (error) {
      this.#learner.surroundings.reportError(ERROR_TAGS.feedback, error);
    }
  }

  async #keep(request: Required<FeedbackRequest>, draft: FeedbackDraft | undefined) {
    const key = draftKey(request);
    // Only a draft that differs from a fresh form is stored. For a request of kind "bug", a blank
    // text with the picture on and the type still "bug" deletes the entry instead.
    if (draft && (draft.text.trim() || !draft.withPicture || draft.type !== kindAtFirst(request)))
      await this.#drafts.put([[key, feedbackDraft.toPhone(draft)]]);
    else await this.#drafts.delete([key]);
  }

  #forgetPicture() {
    // An object URL holds its picture in memory until it is revoked.
    if (this.picture) URL.revokeObjectURL(this.picture);
    this.picture = null;
  }

  /**
   * The draft may already be deleted when the refusal comes, so it is stored again under the same
   * key.
   */
  #refused(request: Required<FeedbackRequest>, draft: FeedbackDraft) {
    void this.#keep(request, draft);
    journeys().tell("Your text could not be sent. It is still in the form: please try again.");
  }
}

/** The form has no texts of its own for what is new and being tried. */
const kindAtFirst = ({ kind }: Required<FeedbackRequest>) =>
  kind === "betaFeatureFeedback" ? "feedback" : kind;

/** What is said of one word or text never goes out with another one. */
const draftKey = ({ screen, kind, details }: Required<FeedbackRequest>) =>
  ["feedback", screen, kind, details.articleId, details.word ?? details.practisedWord]
    .filter(Boolean)
    .join(" ");

export const feedbackForm = (learner: Learner) => new FeedbackForm(learner);
