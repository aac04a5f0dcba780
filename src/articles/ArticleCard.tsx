import { observer } from "mobx-react-lite";
import type { ArticleListEntry } from "../content/articles.ts";
import { levelName } from "../content/levels.ts";
import { Chip, Icon, Ring, RoundButton, topicIcon, useChineseWriting } from "../controls/index.ts";
import { useLearner } from "../data/learner.ts";
import { journeys } from "../journeys/journeys.ts";
import styles from "./ArticleCard.module.css";

interface ArticleCardProps {
  entry: ArticleListEntry;
  onOpen: (entry: ArticleListEntry) => void;
  /** Lists of several levels say which one this is. */
  showLevel?: boolean;
  /** A tap opens the editor. */
  isEditing?: boolean;
}

/** Made once: a new one for each card costs a long list half of its time. */
const DAY = new Intl.DateTimeFormat("en-GB", { day: "numeric", month: "short", year: "numeric" });
const dayText = (day: string) => DAY.format(new Date(`${day}T12:00:00`));

/** A text in a list: how far the learner is, what is new, what is due. */
export const ArticleCard = observer(function ArticleCard(props: ArticleCardProps) {
  const { entry, onOpen, showLevel = false, isEditing = false } = props;
  const learner = useLearner();
  const progress = learner.texts.records.get(entry.id);
  const isPreparing = entry.state === "inProgress";
  const due = progress?.completion === 1 ? progress.words.filter((word) => learner.words.due.has(word)) : [];
  const isOwn = entry.creatorId === learner.uid;
  return (
    <article className={`card ${styles.card} ${isEditing ? styles.editing : ""}`}>
      <button type="button" className={styles.open} disabled={isPreparing} onClick={() => onOpen(entry)}>
        <Ring small done={progress?.completion ?? 0} icon={topicIcon(entry.category)} busy={isPreparing} />
        <span className={styles.texts}>
          <span className="tiny dim">{capitalised(entry.category)}</span>
          <Title entry={entry} />
          <span className={styles.marks}>
            {learner.articles.isNew(entry) && <Chip kind="new">New</Chip>}
            {due.length > 0 && (
              <Chip kind="gold" icon="repeat">
                {due.length} to review
              </Chip>
            )}
            <span className="tiny dim">
              {showLevel && `${levelName(entry.level)} · `}
              {isPreparing ? "Preparing lesson..." : dayText(entry.date)}
            </span>
          </span>
        </span>
        <Icon
          name={progress?.favorite ? "heart" : isEditing ? "pencil-simple" : "caret-right"}
          filled={progress?.favorite ?? false}
          size={progress?.favorite ? "normal" : "small"}
          className={progress?.favorite ? styles.favourite! : ""}
          {...(progress?.favorite ? { label: "Favourite" } : {})}
        />
      </button>
      {isOwn && !isEditing && <SharingButton entry={entry} />}
    </article>
  );
});

const Title = observer(function Title({ entry }: { entry: ArticleListEntry }) {
  const { englishTitle } = useLearner().settings.value;
  const { toPreferredScript, lang } = useChineseWriting();
  if (englishTitle) return <span className="strong">{entry.englishTitle}</span>;
  return (
    <span className="zh card-size" lang={lang}>
      {entry.titleWords.map(toPreferredScript).join("")}
    </span>
  );
});

/** Who can read the learner's own text; a tap leads to the sharing page. */
function SharingButton({ entry: { id, visibility = [], userCount = 0 } }: { entry: ArticleListEntry }) {
  const [icon, label] = visibility.includes("public")
    ? (["globe-simple", "Public"] as const)
    : visibility.includes("shared")
      ? (["link-simple", "Shared by link"] as const)
      : visibility.includes("privateShared") || userCount > 0
        ? (["users", "Shared with friends"] as const)
        : (["lock-simple", "Private"] as const);
  return (
    <RoundButton
      kind="flat"
      icon={icon}
      label={label}
      count={userCount}
      className={styles.sharing!}
      onClick={() => journeys().openPage("b88d", { text: id })}
    />
  );
}

const capitalised = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);
