import "./marks.css";

interface CountBadgeProps {
  count: number;
  /** Nothing that waits for the learner, only how many there are. */
  quiet?: boolean;
}

/** A number on the corner of a round button or tab; nothing at 0. What waits needs no more than "99+". */
export function CountBadge({ count, quiet }: CountBadgeProps) {
  if (count <= 0) return null;
  return (
    <b className={quiet ? "count quiet" : "count"} aria-hidden="true">
      {count > 99 && !quiet ? "99+" : count}
    </b>
  );
}
