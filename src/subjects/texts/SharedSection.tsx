import { observer } from "mobx-react-lite";
import { Button, Page } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { useLearner } from "../../learner/learner.ts";
import { openText } from "./opening.ts";
import { TextList } from "./TextList.tsx";

async function findFriends() {
  if (await journeys().needAccount()) journeys().openPage("people", { group: "friends" });
}

export const Section = observer(function Section() {
  const { textLists } = useLearner();
  return (
    <Page landscape="foot">
      <TextList
        entries={textLists.shared}
        onOpen={openText}
        showLevel
        empty={{
          title: "No shared articles yet",
          text: "Articles shared by your friends or teachers will show up here",
          below: <Button onClick={() => void findFriends()}>Find friends</Button>,
        }}
      />
    </Page>
  );
});
