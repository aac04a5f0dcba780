import asleep from "./bear-asleep.svg";
import book from "./bear-book.svg";
import headphones from "./bear-headphones.svg";
import sitting from "./bear-sitting.svg";
import trophy from "./bear-trophy.svg";
import waving from "./bear-waving.svg";

const POSES = { asleep, book, headphones, sitting, trophy, waving };

export type BearPose = keyof typeof POSES;

/** At most once per screen. waving: sign-in, path · sitting: start · book: dictionary · trophy: results · headphones: support · asleep: nothing found */
export function Bear({
  pose,
  height = 150,
  className = "",
}: {
  pose: BearPose;
  height?: number;
  className?: string;
}) {
  return <img className={`bear ${className}`} src={POSES[pose]} alt="" height={height} style={{ height }} />;
}
