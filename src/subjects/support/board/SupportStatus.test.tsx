import { observer } from "mobx-react-lite";
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { LearnerContext } from "../../../learner/learner.ts";
import { aLearner } from "../../../learner/testing/index.ts";
import { HOUR } from "../../../rules/time.ts";
import { board } from "./board.ts";
import { SupportStatus } from "./SupportStatus.tsx";

test("a tap on the status that stands there changes nothing, unless its author wants it to be opened again", async () => {
  const fixed = { type: "bug", status: 3, versionFixed: "0.0.1", fixedOn: HOUR, adminLastUpdated: HOUR };
  const { learner, cloud } = aLearner({
    account: { role: "admin" },
    documents: { "feedback/f": { tabState: "active", ...fixed } },
  });
  const Shown = observer(function Shown() {
    const thread = learner.use(board).find("f");
    return thread && <SupportStatus thread={thread} />;
  });
  const screen = await render(
    <LearnerContext value={learner}>
      <Shown />
    </LearnerContext>,
  );
  const tapAgain = async (list: string, choice: string) => {
    await screen.getByRole("combobox", { name: list }).click();
    await screen.getByRole("option", { name: choice }).click();
    await expect.element(screen.getByRole("option", { name: choice })).not.toBeInTheDocument();
  };
  const stored = () => cloud.documents.get("feedback/f");
  await tapAgain("Status", "Fixed");
  expect(stored()).toMatchObject(fixed);
  await tapAgain("Fixed in", "v0.0.1");
  expect(stored()).toMatchObject(fixed);
  cloud.write({ do: "merge", path: "feedback/f", data: { userLastUpdated: 2 * HOUR } });
  await tapAgain("Status", "Fixed");
  expect(stored()).not.toMatchObject({ versionFixed: "0.0.1" });
  await learner.close();
});
