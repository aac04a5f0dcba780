import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { Button, Frame } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { connectionState } from "../../learner/connectionState.ts";
import { useLearner } from "../../learner/learner.ts";
import { openText } from "./opening.ts";
import { TextList } from "./TextList.tsx";

export { StreakFigure as TopLeft, WordsFigure as TopRight } from "../progress/index.ts";

export const Section = observer(function Section() {
  const learner = useLearner();
  const { textLists } = learner;
  const isPart = textLists.favourites !== undefined && !textLists.hasAllFavourites;
  useEffect(() => textLists.followFavourites(), [textLists]);
  return (
    <Frame landscape="foot">
      <TextList
        entries={textLists.favourites}
        onOpen={openText}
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
    </Frame>
  );
});
