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
    {marks.map((mark, index) => (
      <i key={index} className={mark} />
    ))}
  </div>
);
