import "./chinese.css";

/** In a square of 100, high notes above. */
const CONTOURS = {
  1: "M16 10H84",
  2: "M16 50 84 10",
  3: "M14 70C30 84 38 90 50 90 66 90 76 60 86 30",
  4: "M16 10 84 90",
} as const;

const STAFF = "M0 10H100M0 30H100M0 50H100M0 70H100M0 90H100";

export type Tone = keyof typeof CONTOURS;

interface ToneContourProps {
  tone: Tone;
  /** With the five heights of a voice as lines behind it. */
  staff?: boolean;
}

/** How the voice moves in a tone: it is seen moving in a part with `data-playing`. As large as --contour-width and --contour-height say. */
export const ToneContour = ({ tone, staff }: ToneContourProps) => (
  <svg
    className="contour"
    viewBox="0 0 100 100"
    preserveAspectRatio="none"
    role="img"
    aria-label={`Tone ${tone}`}
  >
    {staff && <path className="staff" d={STAFF} />}
    <path d={CONTOURS[tone]} />
    <path className="voice" d="M0 0h0" style={{ offsetPath: `path("${CONTOURS[tone]}")` }} />
  </svg>
);
