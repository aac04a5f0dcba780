import { journeys } from "../../journeys/journeys.ts";

/** Stands in for every page and section that no subject has plugged in. */
export function NotBuilt({ name, closable = false }: { name: string; closable?: boolean }) {
  return (
    <main className="notice-page">
      <h1>Not built yet</h1>
      <p>“{name}” is still missing in this version.</p>
      {closable && (
        <button type="button" onClick={() => journeys().goBack()}>
          Back
        </button>
      )}
    </main>
  );
}
