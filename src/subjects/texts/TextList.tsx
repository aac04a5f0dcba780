import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { Bone, Empty, Loading, Waiting } from "../../controls/index.ts";
import type { Known } from "../../learner/knowledge.ts";
import type { TextListEntry } from "../../rules/texts/textListEntry.ts";
import { TextCard } from "./TextCard.tsx";

interface TextListProps {
  entries: Known<readonly TextListEntry[]>;
  onOpen: (entry: TextListEntry) => void;
  /** Shown in place of an empty list. */
  empty?: { readonly title: string; readonly text: string; readonly below?: ReactNode };
  /** Before the first card, when there is one. */
  first?: ReactNode;
  showLevel?: boolean;
  isEditing?: boolean;
}

const GREY = (
  <Loading>
    <div className="cards">
      {Array.from({ length: 6 }, (_, index) => (
        <Bone key={index} height={108} />
      ))}
    </div>
  </Loading>
);

/** Texts as cards; grey ones until the list is known. */
export const TextList = observer(function TextList(props: TextListProps) {
  const { entries, onOpen, empty, first, showLevel = false, isEditing = false } = props;
  if (!entries) return <Waiting text="These texts come as soon as you are online.">{GREY}</Waiting>;
  if (entries.length === 0 && empty) {
    return (
      <Empty title={empty.title} text={empty.text}>
        {empty.below}
      </Empty>
    );
  }
  return (
    <div className="cards">
      {first}
      {entries.map((entry) => (
        <TextCard key={entry.id} entry={entry} onOpen={onOpen} showLevel={showLevel} isEditing={isEditing} />
      ))}
    </div>
  );
});
