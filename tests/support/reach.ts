import type { Page } from "@playwright/test";

/** A small phone whose page is enlarged to twice its size. */
export const LARGE_TEXT = { width: 195, height: 422 };

/** The buttons that lie beside the screen, by their names. */
export const buttonsOutside = (page: Page) =>
  page.locator("button:visible").evaluateAll(async (buttons) => {
    // Pages come in from the side.
    const pages = [...document.querySelectorAll("main")];
    await Promise.allSettled(pages.flatMap((one) => one.getAnimations()).map(({ finished }) => finished));
    return buttons
      .filter((button) => {
        const { left, right } = button.getBoundingClientRect();
        return left < -1 || right > innerWidth + 1;
      })
      .map((button) => button.getAttribute("aria-label") ?? button.textContent);
  });

/** Texts that are cut, broken within a word, covered, or beside their card or the screen: each with what is wrong. */
export const spoiledTexts = (page: Page) =>
  page.evaluate(() => {
    const style = document.createElement("style");
    style.textContent = "* { content-visibility: visible !important }";
    document.head.append(style);

    const texts: (readonly [Text, HTMLElement])[] = [];
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    while (walker.nextNode()) {
      const text = walker.currentNode as Text;
      const part = text.parentElement!;
      const isSeen = part.checkVisibility({ opacityProperty: true, visibilityProperty: true });
      // A row of levels in a choice lies like a hand of cards.
      if (text.data.trim() && isSeen && !part.closest("style, svg, .unseen, .stages"))
        texts.push([text, part]);
    }

    const isClear = (colour: string) => /^transparent$|, 0\)$/.test(colour);
    const isPainted = (part: Element) => {
      const { backgroundColor, backgroundImage } = getComputedStyle(part);
      return !isClear(backgroundColor) || backgroundImage !== "none";
    };
    const scrolls = (part: Element, way: "overflowX" | "overflowY") =>
      /auto|scroll/.test(getComputedStyle(part)[way]);
    const rangeOf = (text: Text, from = 0, to = text.length) => {
      const range = document.createRange();
      range.setStart(text, from);
      range.setEnd(text, to);
      return range;
    };
    const linesOf = (range: Range) => [...range.getClientRects()].filter(({ width }) => width > 1);

    /** Cut by a part around it, or outside the first one that is painted. */
    function isOutside(text: Text, part: HTMLElement) {
      const lines = linesOf(rangeOf(text));
      const size = parseFloat(getComputedStyle(part).fontSize);
      const left = Math.min(...lines.map((line) => line.left));
      const right = Math.max(...lines.map((line) => line.right));
      const top = Math.min(...lines.map((line) => line.top + (line.height - size) / 2));
      const bottom = Math.max(...lines.map((line) => line.bottom - (line.height - size) / 2));
      let hasGround = false;
      for (let around: HTMLElement | null = part; around; around = around.parentElement) {
        if (scrolls(around, "overflowX") && around.scrollWidth > around.clientWidth + 1) return false;
        const { display, overflowX, overflowY } = getComputedStyle(around);
        if (/contents|^inline$/.test(display)) continue;
        const cuts = /hidden|clip/.test(overflowX + overflowY) && !scrolls(around, "overflowY");
        const isGround: boolean = !hasGround && isPainted(around);
        hasGround ||= isGround;
        if (!cuts && !isGround) continue;
        const box = around.getBoundingClientRect();
        const slack = size / 8 + 1;
        if (left < box.left - 1.5 || right > box.right + 1.5) return true;
        if (top < box.top - slack || bottom > box.bottom + slack) return true;
      }
      return left < -1 || right > innerWidth + 1;
    }

    const brokenWord = (text: Text) =>
      [...text.data.matchAll(/(?<![@.\w])[\p{Script=Latin}’]{2,}(?![@.\w])/gu)].find(({ 0: word, index }) => {
        const lines = linesOf(rangeOf(text, index, index + word.length));
        return new Set(lines.map(({ top }) => Math.round(top))).size > 1;
      });

    /** Whoever reads a text scrolls it to the middle: nothing may lie on it there. */
    function cover(text: Text, part: HTMLElement) {
      part.scrollIntoView({ block: "center", behavior: "instant" });
      const line = linesOf(rangeOf(text))[0]!;
      const y = line.top + line.height / 2;
      for (const x of [line.left + 2, line.left + line.width / 2, line.right - 2]) {
        const hits = document.elementsFromPoint(x, y);
        const own = hits.findIndex((hit) => hit.contains(part) || part.contains(hit));
        const above = hits.slice(0, own).find(isPainted);
        if (above) return above;
      }
      return undefined;
    }

    return texts.flatMap(([text, part]) => {
      if (linesOf(rangeOf(text)).length === 0) return [];
      const above = cover(text, part);
      const faults = [
        isOutside(text, part) && "cut or outside",
        brokenWord(text) && "a word is broken",
        above && `under ${above.className}`,
      ];
      return faults.filter(Boolean).map((fault) => `${text.data.trim().slice(0, 40)}: ${fault}`);
    });
  });

/**
 * What can be chosen and lies under something that floats: though it was scrolled to the middle; or as the page opens,
 * under the button that goes on, while nothing says that more follows. Tabs say so by what fades out above them.
 */
export const coveredChoices = (page: Page) =>
  page.evaluate(() => {
    const isSeen = (part: Element) =>
      part.checkVisibility({ opacityProperty: true, visibilityProperty: true });
    const floats = (part: Element) => /fixed|sticky/.test(getComputedStyle(part).position);
    const room = [...document.querySelectorAll(".page")].findLast(
      (one) => isSeen(one) && !one.querySelector(".page"),
    )!;
    const choices = [...room.querySelectorAll("button, a, input, select, textarea")].filter((choice) => {
      for (let part = choice; part !== room; part = part.parentElement!) if (floats(part)) return false;
      return isSeen(choice) && choice.getBoundingClientRect().width > 4;
    });
    const nameOf = (choice: Element) => choice.ariaLabel ?? choice.textContent.trim().slice(0, 40);

    function cover(choice: Element) {
      const { x, y, width, height } = choice.getBoundingClientRect();
      const top = document.elementFromPoint(x + width / 2, y + height / 2);
      if (!top || choice.contains(top) || top.contains(choice)) return undefined;
      for (let part: Element | null = top; part && !part.contains(choice); part = part.parentElement)
        if (floats(part)) return part;
      return undefined;
    }

    const hidden = choices.flatMap((choice) => {
      const foot = cover(choice);
      if (!foot?.matches(".dock:not(:has(.tabs)), .above-tabs")) return [];
      const edge = foot.getBoundingClientRect().top;
      const isCut = choices.some((one) => {
        const { top, bottom } = one.getBoundingClientRect();
        return top < edge - 12 && bottom > edge - 12;
      });
      const sign = getComputedStyle(foot, "::after");
      const hasSign = sign.content !== "none" && Number(sign.opacity) > 0.4;
      return isCut || hasSign ? [] : [`${nameOf(choice)}: hidden, and nothing says so`];
    });
    const stuck = choices.flatMap((choice) => {
      choice.scrollIntoView({ block: "center", behavior: "instant" });
      const above = cover(choice);
      return above ? [`${nameOf(choice)}: always under ${above.className}`] : [];
    });
    room.scrollTo(0, 0);
    return [...hidden, ...stuck];
  });
