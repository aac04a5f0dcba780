import { observer } from "mobx-react-lite";
import { isCancelled } from "../../../cloud/errors.ts";
import { Sheet, showConfirmDialog } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { PAGES } from "../../../journeys/pages.ts";
import { useLearner } from "../../../learner/learner.ts";
import type { FeedbackType } from "../../../rules/records/codes.ts";
import { counted } from "../../../rules/wording.ts";
import { StyleTiles, StyleTile, Tiles } from "../../reader/index.ts";
import { tellNoTokens } from "../tellTokens.ts";
import type { ArticleEditor } from "./articleEditor.ts";
import { classesWithArticle, deleteArticle } from "./deleteArticle.ts";
import type { EditorView } from "./editorView.ts";

interface OptionsSheetProps {
  editor: ArticleEditor;
  view: EditorView;
  open: boolean;
  onClose: () => void;
  onSave: () => void;
  /** The text is gone, and its editor with it. */
  onDeleted: () => void;
}

/** How the editor shows the text, what administrators see of it, and the way to delete it. */
export const OptionsSheet = observer(function OptionsSheet(props: OptionsSheetProps) {
  const { editor, view, open, onClose, onSave, onDeleted } = props;
  const learner = useLearner();
  const { textId } = editor.text;

  const report = (kind: FeedbackType) =>
    journeys().openFeedbackForm({
      kind,
      screen: PAGES.editArticle.code,
      details: view.style.reportDetails(textId),
    });

  const refresh = async () => {
    if (editor.isOutOfTokens) return tellNoTokens();
    const isSure = await showConfirmDialog({
      title: "Refresh article",
      message:
        "Are you sure you would like to refresh the whole article? This will update all sentences in the article",
      risky: false,
    });
    if (!isSure) return;
    editor.refreshAll();
    onClose();
    onSave();
  };

  const remove = async () => {
    const classes = await classesWithArticle(learner, textId).catch(() => []);
    const readers = editor.text.users.length;
    const isSure = await showConfirmDialog({
      title: "Delete article",
      message: [
        "Are you sure you would like to delete this article? It is not possible to recover the article after deletion",
        ...(readers > 0 ? [`${counted(readers, "friend")} will lose it, too`] : []),
        ...(classes.length > 0 ? [`It also ends as a lesson of ${classes.join(", ")}`] : []),
      ].join(". "),
    });
    if (!isSure) return;
    try {
      await deleteArticle(learner, editor.text);
      onClose();
      onDeleted();
    } catch (error) {
      if (isCancelled(error)) return;
      learner.surroundings.reportError("delete article", error);
      journeys().tell("The article could not be deleted. Please try again.");
    }
  };

  return (
    <Sheet open={open} onClose={onClose} title="Display options" titleHidden>
      <Tiles>
        <StyleTiles style={view.style} />
        {view.isAdmin && (
          <>
            <StyleTile
              label="Show technical"
              icon="list-bullets"
              isOn={view.showsTechnical}
              onClick={() => view.toggle("showsTechnical")}
            />
            <StyleTile
              label="Show questions"
              icon="question"
              isOn={view.showsQuestions}
              onClick={() => view.toggle("showsQuestions")}
            />
            <StyleTile
              label="Exercise options"
              icon="barbell"
              isOn={view.showsExerciseOptions}
              onClick={() => view.toggle("showsExerciseOptions")}
            />
            <StyleTile
              label="Add sections"
              icon="plus"
              isOn={view.addsLines}
              onClick={() => view.toggle("addsLines")}
            />
            <StyleTile
              label="Edit icons"
              icon="image"
              onClick={() => journeys().openPage("icons", { text: textId })}
            />
            <StyleTile label="Refresh article" icon="arrows-clockwise" onClick={() => void refresh()} />
          </>
        )}
        <StyleTile label="Report issue" icon="bug" onClick={() => report("bug")} />
        <StyleTile label="Give feedback" icon="chat-teardrop-text" onClick={() => report("feedback")} />
        <StyleTile label="Delete article" icon="trash" onClick={() => void remove()} />
      </Tiles>
    </Sheet>
  );
});
