import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { Page } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";
import { ArticleList } from "./ArticleList.tsx";
import { openArticle } from "./opening.ts";

export { StreakFigure as TopLeft, WordsFigure as TopRight } from "../progress/index.ts";

export const Section = observer(function Section() {
  const { articles } = useLearner();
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
        }}
      />
    </Page>
  );
});
