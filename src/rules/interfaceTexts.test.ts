import { expect, test } from "vitest";
import { lookUpText, textTable } from "./interfaceTexts.ts";

test("texts ship with the app, and a document replaces single ones", () => {
  const inField = textTable({ data: { b94s: "Themes", g764: 3 } });
  expect(lookUpText(inField, "b94s")).toBe("Themes");
  expect(lookUpText(inField, "g764")).toBe("Learning path");
  expect(lookUpText(textTable({ b94s: "" }), "b94s")).toBe("");
  expect(lookUpText(textTable(null), "constructor")).toBe("constructor");
});
