/** Starts the app again if it can be reached: otherwise a reload would end at the browser's own page. */
export async function startOver() {
  try {
    const answer = await fetch("/index.html", { cache: "no-store" });
    if (answer.ok) window.location.reload();
  } catch {
    // The way to try again stays where it is.
  }
}
