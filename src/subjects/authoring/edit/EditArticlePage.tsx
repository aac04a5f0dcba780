import { when } from "mobx";
import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useState } from "react";
import { isCancelled, isCloudError } from "../../../cloud/errors.ts";
import {
  Bone,
  Button,
  Collapsible,
  Columns,
  Empty,
  Loading,
  NoConnection,
  Frame,
  Picture,
  RoundButton,
  showAppDialog,
  showFault,
} from "../../../controls/index.ts";
import { useBackStep } from "../../../journeys/backStep.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps, Parameters } from "../../../journeys/pages.ts";
import { useOnceInView } from "../../../journeys/useOnceInView.ts";
import { type Learner, useLearner } from "../../../learner/learner.ts";
import { textRepository, type MissingText } from "../../../learner/texts/textRepository.ts";
import { useAnswer } from "../../../learner/useAnswer.ts";
import { mayEditText } from "../../../rules/records/codes.ts";
import { categoryPicture } from "../../../rules/texts/categories.ts";
import { WordSheet } from "../../dictionary/index.ts";
import { goOnWith } from "../destination.ts";
import { PropertiesForm } from "../PropertiesForm.tsx";
import { SaveDock } from "../SaveDock.tsx";
import { whyNotSaved } from "../saving.ts";
import { tellNoTokens, tellTokens } from "../tellTokens.ts";
import type { ArticleEditor } from "./articleEditor.ts";
import { EditorView } from "./editorView.ts";
import { MatchesSheet } from "./MatchesSheet.tsx";
import { openEditors } from "./openEditors.ts";
import { OptionsSheet } from "./OptionsSheet.tsx";
import { Statistics } from "./Statistics.tsx";
import { TextLines } from "./TextLines.tsx";
import { WordUsage } from "./WordUsage.tsx";
import styles from "./EditArticlePage.module.css";

type Problem = MissingText | "on-its-way";
const PROBLEMS: Record<Problem, { title: string; text: string }> = {
  "on-its-way": {
    title: "Your changes are on their way",
    text: "Nothing is lost: they are saved as soon as you are online again. Then you can go on here.",
  },
  gone: { title: "Article deleted", text: "There is nothing left to edit." },
  unfinished: { title: "Not ready yet", text: "This text is still being prepared. Try again in a while." },
  "not-shared": { title: "Not your article", text: "Only its author can edit this text." },
};

/** The newest form of the text, as the server has it: corrections of an old one would undo others. */
async function openEditor(learner: Learner, textId: string): Promise<ArticleEditor | Problem> {
  const text = await learner.use(textRepository).findNewest(textId);
  if (typeof text !== "object") return text;
  const editors = learner.use(openEditors);
  if (await editors.isOnItsWay(textId)) return "on-its-way";
  const isLesson = text.learningTextType === "lesson";
  const isOwn = text.creator === learner.uid;
  return mayEditText(learner.account.role, { isLesson, isOwn }) ? editors.open(text) : "not-shared";
}

export function Page({ parameters }: PageProps) {
  const learner = useLearner();
  const { text: textId = "" } = parameters;
  const open = useCallback(() => openEditor(learner, textId), [learner, textId]);
  const { value: editor, knowledge, askAgain } = useAnswer(open);
  useEffect(
    () => (editor === "on-its-way" ? when(() => learner.cloud.unsent === 0, askAgain) : undefined),
    [editor, learner, askAgain],
  );
  if (typeof editor === "object")
    return <Editor editor={editor} parameters={parameters} onOutdated={askAgain} />;
  return (
    <Frame title="Edit article" onBack={() => journeys().goBack()} backIcon="close" landscape="foot">
      {editor ? (
        <Empty {...PROBLEMS[editor]}>
          {editor === "unfinished" && <Button onClick={askAgain}>Try again</Button>}
        </Empty>
      ) : knowledge === "unreachable" ? (
        <NoConnection text="Articles can only be edited online." onRetry={askAgain} />
      ) : (
        <Loading>
          <div className="stack">
            <Bone height={110} />
            <Bone height={300} />
          </div>
        </Loading>
      )}
    </Frame>
  );
}

const Editor = observer(function Editor({
  editor,
  parameters,
  onOutdated,
}: {
  editor: ArticleEditor;
  parameters: Parameters;
  /** Somebody else has changed the same, or deleted it: what was typed has to meet the newest text. */
  onOutdated: () => void;
}) {
  const learner = useLearner();
  const open = learner.use(openEditors);
  const [view] = useState(() => new EditorView(learner, editor));
  const [optionsOpen, setOptionsOpen] = useState(false);
  const [propertiesOpen, setPropertiesOpen] = useState(true);
  const { properties, progress, message } = editor;
  const { hasChanges } = editor;
  useEffect(() => () => void open.flush(), [open]);

  const onceInView = useOnceInView();
  const isFromReader = parameters.next === "text";
  const close = () => (isFromReader ? goOnWith(editor.text.textId, parameters) : journeys().goBack());
  const end = (goOn: () => void) => {
    editor.end();
    void open.forget(editor);
    onceInView(goOn);
  };
  const leave = () => end(close);

  const save = async () => {
    if (editor.isOutOfTokens) return tellNoTokens();
    const isUsed = editor.needsToken;
    try {
      const left = await editor.save();
      if (left === null) return showFault();
      void open.forget(editor);
      onceInView(() => goOnWith(editor.text.textId, parameters));
      if (isUsed && left !== undefined) tellTokens(learner, left);
    } catch (error) {
      if (isCancelled(error)) return;
      if (isCloudError(error, "not-found")) {
        await open.forget(editor);
        return onOutdated();
      }
      if (isCloudError(error, "failed-precondition")) {
        await open.flush();
        journeys().tell("Somebody else has changed the same lines. Choose which stay, then save again.");
        return onOutdated();
      }
      learner.surroundings.reportError("update article", error);
      journeys().tell(whyNotSaved(error));
    }
  };

  const askToLeave = () => {
    // On a dead line nobody has to wait for the answer: until it comes the phone keeps what was typed.
    if (progress !== "waiting") return close();
    if (!hasChanges) return leave();
    void showAppDialog({
      title: "Updates not saved",
      message:
        "Your changes to this article have not been saved yet. Would you like to update the article with your changes?",
      icon: "warning",
      dismissible: true,
      primaryLabel: "Yes",
      onPrimary: () => void save(),
      secondaryLabel: "No",
      onSecondary: leave,
    });
  };
  useBackStep(hasChanges || isFromReader, askToLeave);

  return (
    <>
      <Frame
        title="Edit article"
        onBack={askToLeave}
        backIcon="close"
        landscape="foot"
        headStays
        className={view.style.largeText ? "large-text" : ""}
        actions={
          <RoundButton icon="sliders-horizontal" label="Options" onClick={() => setOptionsOpen(true)} />
        }
        dock={
          <SaveDock progress={progress} onSave={() => void save()}>
            Update article
          </SaveDock>
        }
      >
        <div className={styles.topic}>
          <Picture picture={categoryPicture(properties.category ?? "")} size={88} />
        </div>
        {parameters.next === "lessonDates" && (
          <p className={`dim ${styles.next}`}>The dates of the lesson come next.</p>
        )}
        {/* What would be typed while it is on its way would be lost. */}
        <div inert={progress !== "waiting"}>
          <Columns>
            <TextLines editor={editor} view={view} />
            <>
              {view.isAdmin && <WordUsage editor={editor} />}
              <Statistics editor={editor} />
              <Collapsible
                title="Properties"
                open={propertiesOpen}
                onToggle={() => setPropertiesOpen(!propertiesOpen)}
              >
                {propertiesOpen && (
                  <PropertiesForm value={properties} onChange={editor.setProperties} offersLevel />
                )}
              </Collapsible>
            </>
          </Columns>
        </div>
        {message && editor.fault && (
          <p className="say" role="alert">
            {message}: {editor.fault}
          </p>
        )}
      </Frame>
      <WordSheet here={view.tapped?.here} onClose={() => view.tap(undefined)} />
      <MatchesSheet editor={editor} view={view} />
      <OptionsSheet
        editor={editor}
        view={view}
        open={optionsOpen}
        onClose={() => setOptionsOpen(false)}
        onSave={() => void save()}
        onDeleted={() => end(journeys().goBack)}
      />
    </>
  );
});
