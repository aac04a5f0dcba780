/** Starts the app again if it can be reached: otherwise a reload would end at the browser's own page. */
export async function startOver() {
  try {
    await fetch("/index.html", { cache: "no-store" });
    window.location.reload();
  } catch {
    // The way to try again stays where it is.
  }
}
