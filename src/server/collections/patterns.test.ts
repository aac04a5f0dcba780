import { expect, test } from "vitest";
import { COURSE_IDS } from "../../rules/texts/textProgress.ts";
import { COLLECTION_ROWS, ownerOf } from "./patterns.ts";

/** What stands in places, as awkward as it comes. */
const IDS: Readonly<Record<string, readonly string[]>> = {
  uid: ["mei", "_a-b_c-", "Zx_0_1__"],
  text: ["8031", "3-0-1", "qwertzuiopasdfghjkly", ...COURSE_IDS],
  sentence: ["8031_12"],
  kind: ["absence_reminder", "progress_report_week 2027-01-11"],
  word: ["好", "a | b_c d"],
};

const fillingsOf = (address: string): Record<string, string>[] =>
  [...address.matchAll(/\{(\w+)\}/g)].reduce<Record<string, string>[]>(
    (fillings, [, name = ""]) =>
      fillings.flatMap((filling) => (IDS[name] ?? ["x-1_y"]).map((id) => ({ ...filling, [name]: id }))),
    [{}],
  );

test("whatever stands in the places of an address is found in them again", () => {
  for (const { address, rule, fits } of COLLECTION_ROWS) {
    for (const names of fillingsOf(address)) {
      const path = address.replaceAll(/\{(\w+)\}/g, (_, name: string) => names[name]!);
      expect({ ...fits.exec(path)?.groups }, path).toEqual(names);
      expect(ownerOf(path, undefined), path).toBe(names.uid ?? null);
      expect(ownerOf(path, { [rule.owner ?? ""]: "bo" }), path).toBe(rule.owner ? "bo" : (names.uid ?? null));
    }
  }
});
