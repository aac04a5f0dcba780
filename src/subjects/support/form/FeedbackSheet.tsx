/*
 * Draws the feedback form from the state of a FeedbackForm and passes each input back to it
 * through change, send and dismiss. The sheet holds no state of its own, so what is typed lives in
 * the draft and outlasts the sheet. The draft's type decides the title, introduction and hint,
 * which therefore change as soon as another kind is chosen.
 */
import { observer } from "mobx-react-lite";
import { Field, Icon, ProgressButton, Select, Sheet } from "../../../controls/index.ts";
import type { FeedbackType } from "../../../rules/records/codes.ts";
import { LONGEST_REPORT } from "../../../rules/support/feedback.ts";
import { FEEDBACK_KINDS, KINDS_TO_CHOOSE } from "../feedbackKinds.ts";
import type { FeedbackForm } from "./feedbackForm.ts";
import styles from "./FeedbackSheet.module.css";

interface FormTexts {
  readonly title: string;
  readonly intro: string;
  readonly hint: string;
}

/**
 * Shared by feedback and betaFeatureFeedback; quickFeedback takes it over except for the
 * introduction.
 */
const FEEDBACK: FormTexts = {
  title: "Feedback",
  intro: "Thank you for sharing your feedback. Please describe your feedback.",
  hint: "Write your feedback here",
};

/**
 * Covers more types than the select offers, because the type of a draft can also come from the
 * request that opened the form.
 */
const TEXTS: Readonly<Record<FeedbackType, FormTexts>> = {
  bug: {
    title: "Report problem",
    intro: "Thank you for reporting a problem. Please describe the issue you are experiencing.",
    hint: "Describe the issue you are experiencing here",
  },
  featureIdea: {
    title: "Feature idea",
    intro: "Thank you for sharing your feature idea. Please describe the feature you would like to see.",
    hint: "Describe the feature you would like to see here",
  },
  improvement: {
    title: "Improvement suggestion",
    intro:
      "Thank you for sharing your improvement suggestion. Please describe the improvement you would like to see.",
    hint: "Describe the improvement you would like to see here",
  },
  feedback: FEEDBACK,
  betaFeatureFeedback: FEEDBACK,
  quickFeedback: {
    ...FEEDBACK,
    intro: "We value your feedback and use it to improve the app. Please select one of the options below.",
  },
};

/**
 * The text field is locked unless progress is "waiting". The form sends the draft as it was at the
 * tap, so words typed after that would not be in the report.
 */
export const FeedbackSheet = observer(function FeedbackSheet({ form }: { form: FeedbackForm }) {
  const { request, draft, progress } = form;
  const { title, intro, hint } = TEXTS[draft.type];
  return (
    <Sheet
      open={request !== undefined}
      onClose={form.dismiss}
      title={title}
      titleHidden
      foot={
        <div className={`abreast ${styles.foot}`}>
          <PictureToggle form={form} />
          <ProgressButton
            icon="paper-plane-right"
            progress={progress}
            disabled={!form.canSend}
            doneLabel="Sent"
            onClick={() => void form.send()}
          >
            Send
          </ProgressButton>
        </div>
      }
    >
      <div className={styles.form}>
        <div>
          <Select
            label="Kind of feedback"
            choices={KINDS_TO_CHOOSE.map((value) => ({
              value,
              label: FEEDBACK_KINDS[value].label,
              icon: FEEDBACK_KINDS[value].icon,
            }))}
            value={draft.type}
            hint={title}
            onChange={(type) => form.change({ type })}
            icon={FEEDBACK_KINDS[draft.type].icon}
          />
        </div>
        <p className="small dim">{intro}</p>
        <Field
          label={hint}
          lines={4}
          maxLength={LONGEST_REPORT}
          value={draft.text}
          onChange={(text) => form.change({ text })}
          disabled={progress !== "waiting"}
        />
      </div>
    </Sheet>
  );
});

/** Shows what support would see of the page, once it is drawn. */
const PictureToggle = observer(function PictureToggle({ form }: { form: FeedbackForm }) {
  // The picture is taken after the form has opened, so an icon stands in until its address is
  // there. Being an observer of its own, the toggle is redrawn when the picture arrives without
  // redrawing the whole sheet. The choice is part of the draft and is kept with it.
  const { picture, draft } = form;
  return (
    <button
      type="button"
      className={styles.picture}
      aria-pressed={draft.withPicture}
      onClick={() => form.change({ withPicture: !draft.withPicture })}
    >
      {picture ? <img src={picture} alt="" /> : <Icon name="image" filled={draft.withPicture} />}
      <span className="tiny">
        Screenshot
        <br />
        {draft.withPicture ? "included" : "not included"}
      </span>
    </button>
  );
});
