import { showInfoDialog } from "./appDialogs.ts";
import { showNotice } from "./showNotice.ts";

/**
 * Opens the phone's share sheet with a link; where there is none, copies the link. `subject` serves mails, `text`
 * stands before the link.
 */
export async function shareLink(link: string, subject: string, text?: string) {
  // Browsers on some computers have no share sheet.
  const { share } = navigator as Partial<Navigator>;
  if (!share) return copyLink(link);
  try {
    await share.call(navigator, { title: subject, url: link, ...(text && { text }) });
  } catch (error) {
    const { name } = error as DOMException;
    // The person closed the sheet, or tapped twice and has it open already.
    if (name !== "AbortError" && name !== "InvalidStateError") await copyLink(link);
  }
}

/** Copies a link and says so; a browser that forbids it shows the link, to be copied by hand. */
export async function copyLink(link: string) {
  try {
    await navigator.clipboard.writeText(link);
    showNotice("Link copied");
  } catch {
    await showInfoDialog({ icon: "link-simple", title: "Copy this link", message: link });
  }
}
