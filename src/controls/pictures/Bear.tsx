import asleep from "./bearAsleep.svg";
import book from "./bearBook.svg";
import headphones from "./bearHeadphones.svg";
import sitting from "./bearSitting.svg";
import trophy from "./bearTrophy.svg";
import waving from "./bearWaving.svg";

const POSES = { asleep, book, headphones, sitting, trophy, waving };

export type BearPose = keyof typeof POSES;

/**
 * At most once per screen. waving: sign-in, path · sitting: start · book: dictionary · trophy: results ·
 * headphones: support · asleep: nothing found
 */
export function Bear({
  pose,
  height = 150,
  className = "",
}: {
  pose: BearPose;
  /** In pixels, or a length of CSS. */
  height?: number | string;
  className?: string;
}) {
  return <img className={`bear ${className}`} src={POSES[pose]} alt="" style={{ height }} />;
}
