import "./marks.css";

interface TallyProps {
  /** One for each; undefined: not yet. */
  marks: readonly ("right" | "late" | "wrong" | undefined)[];
  /** Read aloud: "6 of 8". */
  label: string;
}

/** A stroke for each student of a lesson, or for each lesson of a student. */
export const Tally = ({ marks, label }: TallyProps) => (
  <div className="tally" role="img" aria-label={label}>
    {marks.map((mark, place) => (
      <i key={place} className={mark} />
    ))}
  </div>
);
