import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Sheet } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { PAGES } from "../../journeys/pages.ts";
import { useLearner } from "../../learner/learner.ts";
import { type FeedbackType, mayEditText } from "../../rules/records/codes.ts";
import { LessonInformation } from "./LessonInformation.tsx";
import type { Reader } from "./reader.ts";
import { StyleTiles, StyleTile, Tiles } from "./StyleTiles.tsx";

interface DisplayOptionsProps {
  reader: Reader;
  open: boolean;
  onClose: () => void;
}

/** How the text is shown and heard. Each change shows at once. */
export const DisplayOptions = observer(function DisplayOptions({
  reader,
  open,
  onClose,
}: DisplayOptionsProps) {
  const { role } = useLearner().account;
  const { style } = reader;
  const [informationOpen, setInformationOpen] = useState(false);
  return (
    <>
      <Sheet open={open} onClose={onClose} title="Display options" titleHidden>
        <Tiles>
          <StyleTiles style={style} />
          <StyleTile label="Audio speed" quick isOn onClick={reader.nextSpeed}>
            {style.speed}x
          </StyleTile>
          <StyleTile label="Lesson info" icon="info" onClick={() => setInformationOpen(true)} />
          <StyleTile label="Report issue" icon="bug" onClick={() => openFeedback(reader, "bug")} />
          <StyleTile
            label="Give feedback"
            icon="chat-teardrop-text"
            onClick={() => openFeedback(reader, "feedback")}
          />
          {mayEditText(role, { isLesson: reader.text.learningTextType === "lesson", isOwn: false }) && (
            <StyleTile
              label="Edit article"
              icon="pencil-simple"
              // Afterwards the reader opens anew, with what was changed.
              onClick={() =>
                journeys().replacePage("editArticle", { text: reader.text.textId, next: "text" })
              }
            />
          )}
        </Tiles>
      </Sheet>
      <Sheet open={informationOpen} onClose={() => setInformationOpen(false)} title="Lesson information">
        <LessonInformation text={reader.text} />
      </Sheet>
    </>
  );
});

const openFeedback = ({ text, reportDetails }: Reader, kind: FeedbackType) =>
  journeys().openFeedbackForm({ kind, screen: SCREEN_OF[text.learningTextType], details: reportDetails });

/** What the reader is called in reports, after the text that it shows: a key of the interface texts. */
const SCREEN_OF = {
  lesson: "f27c",
  shared: "6cu3",
  private: "092c",
  intro: PAGES.text.code,
  review: PAGES.text.code,
} as const;
