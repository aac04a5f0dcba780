import { observer } from "mobx-react-lite";
import { Button, Page } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";
import { journeys } from "../../journeys/journeys.ts";
import { ArticleList } from "./ArticleList.tsx";
import { openArticle } from "./opening.ts";

async function findFriends() {
  if (await journeys().needAccount()) journeys().openPage("people", { group: "friends" });
}

export const Section = observer(function Section() {
  const { articles } = useLearner();
  return (
    <Page landscape="foot">
      <ArticleList
        entries={articles.shared}
        onOpen={openArticle}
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
