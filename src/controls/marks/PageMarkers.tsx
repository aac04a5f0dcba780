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
  const places = Array.from({ length: count }, (_, place) => place);
  if (!onTurn) {
    return (
      <span className="page-markers" role="img" aria-label={`${label} ${current + 1} of ${count}`}>
        {places.map((place) => (
          <i key={place} data-here={place === current} />
        ))}
      </span>
    );
  }
  return (
    <nav className="page-markers" aria-label={label}>
      {places.map((place) => (
        <button
          type="button"
          key={place}
          aria-label={`${label} ${place + 1} of ${count}`}
          aria-current={place === current ? "step" : undefined}
          onClick={() => onTurn(place)}
        >
          <i data-here={place === current} />
        </button>
      ))}
    </nav>
  );
}
