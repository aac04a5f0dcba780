import "./drawings.css";
import { useEffect, useState } from "react";
import { CATEGORIES, categoryPicture } from "../../content/categories.ts";
import { Icon } from "../icons/Icon.tsx";
import { topicIcon } from "../icons/topics.ts";
import { drawingOf } from "./drawings.ts";

interface PictureProps {
  /**
   * A number of the picture table: `landmarkPicture(level, section)`, `categoryPicture(topic)` or an award's.
   * The next number is its other form: a landmark or an award that is still locked, a topic that is done.
   */
  picture: number;
  size?: number;
  /** Grey, whatever it shows: an award that nobody has yet. */
  locked?: boolean;
}

/** A round picture: a landmark of the learning path, an award, a topic. */
export function Picture({ picture, size = 110, locked = false }: PictureProps) {
  const isOther = picture % 10 === 1;
  const style = { width: size, height: size };
  if (picture >= 2000 && picture < 3000) {
    const topic = CATEGORIES.find((one) => categoryPicture(one) === picture - (picture % 10));
    return (
      <span className={`picture topic ${isOther ? "award" : ""} ${locked ? "locked" : ""}`} style={style}>
        <Icon name={topicIcon(topic ?? "")} filled />
      </span>
    );
  }
  const isAward = picture >= 4000;
  const isLocked = locked || isOther;
  // What is locked is grey, so it stands in no level's colours.
  const level = isAward || isLocked || picture < 1000 ? undefined : Math.floor(picture / 100) - 10;
  return (
    <span
      className={`picture ${isAward ? "award" : "place"} ${isLocked ? "locked" : ""}`}
      data-level={level}
      style={style}
    >
      <Drawing picture={picture} />
    </span>
  );
}

function Drawing({ picture }: { picture: number }) {
  const [drawing, setDrawing] = useState("");
  useEffect(() => {
    let isWanted = true;
    drawingOf(picture).then(
      (loaded) => isWanted && setDrawing(loaded),
      // Without a connection the coloured disc says enough.
      () => {},
    );
    return () => {
      isWanted = false;
    };
  }, [picture]);
  return <svg viewBox="0 0 120 120" aria-hidden="true" dangerouslySetInnerHTML={{ __html: drawing }} />;
}
