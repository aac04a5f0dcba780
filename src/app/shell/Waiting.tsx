/** Fills the page while something loads; it stays invisible for the first moments. */
export function Waiting() {
  return <output className="waiting" aria-label="Loading" />;
}
