import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { Button, Page } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";
import { journeys } from "../../journeys/journeys.ts";
import { connectionState } from "../../learner/connectionState.ts";
import { ArticleList } from "./ArticleList.tsx";
import { openArticle } from "./opening.ts";

export { StreakFigure as TopLeft, WordsFigure as TopRight } from "../progress/index.ts";

export const Section = observer(function Section() {
  const learner = useLearner();
  const { articles } = learner;
  const isPart = articles.favourites !== undefined && !articles.hasAllFavourites;
  useEffect(() => articles.followFavourites(), [articles]);
  return (
    <Page landscape="foot">
      <ArticleList
        entries={articles.favourites}
        onOpen={openArticle}
        showLevel
        empty={{
          title: "No favorite lessons saved yet",
          text: "All lessons added to favorites will show up here",
          below: <Button onClick={() => journeys().requestTab("lessons", "list")}>Choose a lesson</Button>,
        }}
      />
      {isPart && learner.use(connectionState).isLost && (
        <p className="small dim">More come as soon as you are online.</p>
      )}
    </Page>
  );
});
