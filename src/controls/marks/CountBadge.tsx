import "./marks.css";

/** A number on the corner of a round button or tab; nothing at 0. */
export function CountBadge({ count }: { count: number }) {
  if (count <= 0) return null;
  return (
    <b className="count" aria-hidden="true">
      {count > 99 ? "99+" : count}
    </b>
  );
}
