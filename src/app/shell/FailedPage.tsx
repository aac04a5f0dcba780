/** Something needed could not be fetched, or a page broke. Starting again is safe: nothing unsaved is lost. */
export function FailedPage() {
  return (
    <main className="notice-page">
      <h1>This page could not be opened</h1>
      <p>Check your connection and try again.</p>
      <button type="button" onClick={() => window.location.reload()}>
        Try again
      </button>
    </main>
  );
}
