import type { Page } from "@playwright/test";

/** A small phone with text at twice its size. */
export const LARGE_TEXT = { width: 195, height: 422 };

/** The buttons that lie beside the screen, by their names. */
export const buttonsOutside = (page: Page) =>
  page.locator("button:visible").evaluateAll((buttons) =>
    buttons
      .filter((button) => {
        const { left, right } = button.getBoundingClientRect();
        return left < -1 || right > innerWidth + 1;
      })
      .map((button) => button.getAttribute("aria-label") ?? button.textContent),
  );
