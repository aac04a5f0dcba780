import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { Gallery } from "./Gallery.tsx";
import { faintTexts, smallTargets } from "./readable.ts";

const page = document.documentElement;

test("every text can be read, in both themes and all levels", async () => {
  const { container } = await render(<Gallery />);
  const faint: string[] = [];
  for (const theme of ["light", "dark"]) {
    for (const level of [1, 2, 3, 4, 5, 6, 7, 0]) {
      page.dataset.theme = theme;
      page.dataset.level = String(level);
      // Colours fade over; read them when they have arrived.
      const fading = document.getAnimations().filter((animation) => animation instanceof CSSTransition);
      await Promise.all(fading.map(({ finished }) => finished));
      faint.push(...faintTexts(container).map((text) => `${theme} ${level}: ${text}`));
    }
  }
  expect(faint).toEqual([]);
});

test("every control can be hit with a thumb", async () => {
  const { container } = await render(<Gallery />);
  // The bottom bar lies over what is scrolled beneath it.
  container.querySelector<HTMLElement>(".dock")!.style.position = "relative";
  expect(smallTargets(container)).toEqual([]);
});
