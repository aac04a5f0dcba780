import "./marks.css";

interface PageMarkersProps {
  count: number;
  /** The place of the page in view, from 0. */
  current: number;
  /** What the pages are: "Question". */
  label: string;
  /** Makes each marker a way to its page. */
  onTurn?: (page: number) => void;
}

/** Where one is among a few pages that follow each other. */
export function PageMarkers({ count, current, label, onTurn }: PageMarkersProps) {
  const indexes = Array.from({ length: count }, (_, index) => index);
  if (!onTurn) {
    return (
      <span className="page-markers" role="img" aria-label={`${label} ${current + 1} of ${count}`}>
        {indexes.map((index) => (
          <i key={index} data-here={index === current} />
        ))}
      </span>
    );
  }
  return (
    <nav className="page-markers" aria-label={label}>
      {indexes.map((index) => (
        <button
          type="button"
          key={index}
          aria-label={`${label} ${index + 1} of ${count}`}
          aria-current={index === current ? "step" : undefined}
          onClick={() => onTurn(index)}
        >
          <i data-here={index === current} />
        </button>
      ))}
    </nav>
  );
}
