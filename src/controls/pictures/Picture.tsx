import "./drawings.css";
import { useCallback } from "react";
import { useAnswer } from "../../learner/useAnswer.ts";
import type { Award } from "../../rules/study/awardCatalogue.ts";
import { CATEGORIES, categoryPicture } from "../../rules/texts/categories.ts";
import { Icon } from "../icons/Icon.tsx";
import { topicIcon } from "../icons/topics.ts";
import { drawingOf } from "./drawingOf.ts";

interface PictureProps {
  /**
   * `landmarkPicture(level, section)`, `categoryPicture(topic)` or that of an award. The next number is its other
   * form: a landmark that is still locked, a topic that is done.
   */
  picture: Award["picture"];
  size?: number;
  /** Grey, whatever it shows: an award that nobody has yet. */
  locked?: boolean;
}

/** A round picture: a landmark of the learning path, an award, a topic. */
export function Picture({ picture, size = 110, locked = false }: PictureProps) {
  const style = { width: size, height: size };
  if (typeof picture === "string") {
    return (
      <span className={`picture award ${locked ? "locked" : ""}`} style={style}>
        <Drawing picture={picture} />
      </span>
    );
  }
  const isOther = picture % 10 === 1;
  if (picture >= 2000) {
    const topic = CATEGORIES.find((one) => categoryPicture(one) === picture - (picture % 10));
    return (
      <span className={`picture topic ${isOther ? "award" : ""} ${locked ? "locked" : ""}`} style={style}>
        <Icon name={topicIcon(topic ?? "")} filled />
      </span>
    );
  }
  const isLocked = locked || isOther;
  // What is locked is grey, so it stands in no level's colours.
  const level = isLocked || picture < 1000 ? undefined : Math.floor(picture / 100) - 10;
  return (
    <span className={`picture place ${isLocked ? "locked" : ""}`} data-level={level} style={style}>
      <Drawing picture={picture} />
    </span>
  );
}

function Drawing({ picture }: Pick<PictureProps, "picture">) {
  // Until it is here the coloured disc says enough.
  const draw = useCallback(() => drawingOf(picture), [picture]);
  const { value: drawing = "" } = useAnswer(draw);
  return <svg viewBox="0 0 120 120" aria-hidden="true" dangerouslySetInnerHTML={{ __html: drawing }} />;
}
