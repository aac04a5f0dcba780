import { expect, test } from "vitest";
import { cleanEvents } from "./usageLog.ts";

test("known events are kept with short words only", () => {
  const events = [
    { name: "screen_view", details: { screen_name: "anna@example.org", nested: { secret: 1 }, count: 2 } },
    { name: "drop_table" },
    null,
  ];
  expect(cleanEvents(events)).toEqual([{ name: "screen_view", screen_name: "(address)", count: 2 }]);
  expect(cleanEvents({ name: "app_open" })).toEqual([]);
});
