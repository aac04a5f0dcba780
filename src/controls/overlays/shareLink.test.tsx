import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { page } from "vitest/browser";
import { Look, shareLink } from "../index.ts";

const LINK = "https://vexilo.test/profile/k7";

/** A browser with this share sheet and this clipboard. */
function aBrowser(share: Navigator["share"] | undefined, writeText: Clipboard["writeText"]) {
  Object.defineProperty(navigator, "share", { value: share, configurable: true });
  vi.spyOn(navigator.clipboard, "writeText").mockImplementation(writeText);
}
const refuses = (name: string) => vi.fn<() => Promise<void>>().mockRejectedValue(new DOMException("", name));
const works = () => vi.fn<(sent: unknown) => Promise<void>>().mockResolvedValue();
afterEach(() => vi.restoreAllMocks());

test("a link goes to the share sheet, otherwise to the clipboard, otherwise to the screen", async () => {
  await render(
    <Look level={1} theme="light">
      <p>Profile</p>
    </Look>,
  );
  const [share, copy] = [works(), works()];
  aBrowser(share, copy);
  await shareLink(LINK, "Ada");
  expect(share).toHaveBeenCalledWith({ title: "Ada", url: LINK });
  aBrowser(refuses("AbortError"), copy);
  await shareLink(LINK, "Ada");
  expect(copy).not.toHaveBeenCalled();

  aBrowser(undefined, copy);
  await shareLink(LINK, "Ada");
  expect(copy).toHaveBeenCalledWith(LINK);
  await expect.element(page.getByText("Link copied")).toBeVisible();

  aBrowser(refuses("NotAllowedError"), refuses("NotAllowedError"));
  void shareLink(LINK, "Ada");
  await expect.element(page.getByRole("dialog", { name: "Copy this link" })).toHaveTextContent(LINK);
});
