import { observer } from "mobx-react-lite";
import { useState } from "react";
import { RoundButton, TourStep } from "../../controls/index.ts";
import { StartSheet } from "../exercises/index.ts";
import type { WordList } from "./wordList.ts";

/** Practises exactly the words that the list shows now. */
export const PractiseWords = observer(function PractiseWords({
  list,
  textId,
}: {
  list: WordList;
  textId?: string;
}) {
  const [isOpen, setIsOpen] = useState(false);
  const { matching } = list;
  if (!matching?.length) return null;
  return (
    <>
      <TourStep
        tourKey="practice-words"
        title="Practice words"
        description="Tap this button to practice the words you have currently selected from this list"
      >
        <RoundButton
          icon="barbell"
          label="Practice words"
          className="end"
          count={matching.length}
          quietCount
          onClick={() => setIsOpen(true)}
        />
      </TourStep>
      <StartSheet
        open={isOpen}
        onClose={() => setIsOpen(false)}
        training={{
          words: list.toPractise,
          own: list.isOwn,
          ...(textId !== undefined && { textId }),
        }}
      />
    </>
  );
});
