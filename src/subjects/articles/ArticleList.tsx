import { observer } from "mobx-react-lite";
import { useEffect, useState, type ReactNode } from "react";
import type { ArticleListEntry } from "../../content/articles.ts";
import { Bone, Empty, Loading } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { ArticleCard } from "./ArticleCard.tsx";
import styles from "./ArticleList.module.css";

interface ArticleListProps {
  /** null: not known yet. */
  entries: readonly ArticleListEntry[] | null;
  onOpen: (entry: ArticleListEntry) => void;
  /** Shown in place of an empty list. */
  empty?: { readonly title: string; readonly text: string; readonly below?: ReactNode };
  /** Before the first card, when there is one. */
  first?: ReactNode;
  showLevel?: boolean;
  isEditing?: boolean;
}

/** A list that the phone has comes at once; without a connection the others don't come at all. */
const PATIENCE = 1500;

const NotKnownYet = observer(function NotKnownYet() {
  const { online } = useLearner().cloud;
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    const waiting = setTimeout(() => setLate(true), PATIENCE);
    return () => clearTimeout(waiting);
  }, []);
  if (isLate && !online) {
    return (
      <Empty
        title="No connection"
        text="These texts are not on your phone yet. They come as soon as you are online."
      />
    );
  }
  return (
    <Loading>
      <div className={styles.list}>
        {Array.from({ length: 6 }, (_, place) => (
          <Bone key={place} height={108} />
        ))}
      </div>
    </Loading>
  );
});

/** Texts as cards; grey ones until the list is known. */
export const ArticleList = observer(function ArticleList(props: ArticleListProps) {
  const { entries, onOpen, empty, first, showLevel = false, isEditing = false } = props;
  if (!entries) return <NotKnownYet />;
  if (entries.length === 0 && empty) {
    return (
      <Empty title={empty.title} text={empty.text}>
        {empty.below}
      </Empty>
    );
  }
  return (
    <div className={styles.list}>
      {first}
      {entries.map((entry) => (
        <ArticleCard
          key={entry.id}
          entry={entry}
          onOpen={onOpen}
          showLevel={showLevel}
          isEditing={isEditing}
        />
      ))}
    </div>
  );
});
