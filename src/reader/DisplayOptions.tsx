/*
 * Offers tiles that change how the reader shows and plays its text, or that lead on to lesson
 * information, a feedback form and, for admins, the article editor. The settings live in `reader`
 * and its `style`: a tile calls their methods, and as an observer the component redraws from the
 * changed values. It keeps only whether the information sheet is open.
 */
import { observer } from "mobx-react-lite";
import { useState, type ReactNode } from "react";
import type { FeedbackType } from "../content/codes.ts";
import { levelName } from "../content/levels.ts";
import { Icon, Sheet, type IconName } from "../controls/index.ts";
import { useLearner } from "../data/learner.ts";
import { journeys } from "../journeys/journeys.ts";
import { PAGES } from "../journeys/pages.ts";
import { LessonInformation } from "./LessonInformation.tsx";
import type { Reader } from "./reader.ts";
import styles from "./DisplayOptions.module.css";

interface DisplayOptionsProps {
  reader: Reader;
  /**
   * Held by the caller; the sheet can only ask to be closed through `onClose`.
   */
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
  // Its methods, like `reader.nextSpeed`, are handed over as bare click handlers, so they must
  // stay bound to their object and must not mind receiving the click event.
  const { style } = reader;
  // Separate from `open`: showing the information does not itself close the tiles.
  const [informationOpen, setInformationOpen] = useState(false);
  // 1 shows the name of the text's level with a plus, every other value "All". At 0 the tile
  // therefore reads "All" too, and only its unpressed state tells that colouring is off.
  const colouring = style.colouring === 1 ? `${levelName(reader.hskLevel)}+` : "All";
  return (
    <>
      <Sheet open={open} onClose={onClose} title="Display options" titleHidden>
        <div className={styles.tiles}>
          <Tile label="HSK coloring" isOn={style.colouring !== 0} onClick={style.nextColouring}>
            {colouring}
          </Tile>
          <Tile label="Word pinyin" icon="text-t" isOn={style.showsPinyin} onClick={style.togglePinyin} />
          <Tile
            label="Sentence translation"
            icon="translate"
            isOn={style.showsTranslation}
            onClick={style.toggleTranslation}
          />
          <Tile label="Text size" icon="text-aa" isOn={style.largeText} onClick={style.toggleTextSize} />
          <Tile label="Audio speed" isOn onClick={reader.nextSpeed}>
            {style.speed}x
          </Tile>
          <Tile label="Lesson info" icon="info" onClick={() => setInformationOpen(true)} />
          <Tile label="Report issue" icon="bug" onClick={() => openFeedback(reader, "bug")} />
          <Tile
            label="Give feedback"
            icon="chat-teardrop-text"
            onClick={() => openFeedback(reader, "feedback")}
          />
          {role === "admin" && (
            <Tile
              label="Edit article"
              icon="pencil-simple"
              onClick={() => journeys().openPage("editArticle", { text: reader.text.textId })}
            />
          )}
        </div>
      </Sheet>
      <Sheet open={informationOpen} onClose={() => setInformationOpen(false)} title="Lesson information">
        <LessonInformation text={reader.text} />
      </Sheet>
    </>
  );
});

/**
 * The details are read from the reader at the tap, not when the tiles are drawn. `SCREEN_OF` may
 * stand further down because this runs only after the module has loaded.
 */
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

interface TileProps {
  label: string;
  icon?: IconName;
  /**
   * Left out for tiles that merely open something: without `aria-pressed` the button is not
   * announced as a toggle.
   */
  isOn?: boolean;
  onClick: () => void;
  /**
   * Appears only where no icon is given.
   */
  children?: ReactNode;
}

const Tile = ({ label, icon, isOn, onClick, children }: TileProps) => (
  <button type="button" className={styles.tile} aria-pressed={isOn} onClick={onClick}>
    <span className={styles.face}>{icon ? <Icon name={icon} /> : children}</span>
    {label}
  </button>
);
