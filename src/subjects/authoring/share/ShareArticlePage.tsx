import { observer } from "mobx-react-lite";
import { type ReactNode, useEffect, useState } from "react";
import { isCancelled } from "../../../cloud/errors.ts";
import {
  Bone,
  breakingBetween,
  Button,
  Card,
  copyLink,
  Empty,
  HanRunText,
  Icon,
  type IconName,
  LevelFlag,
  LevelTheme,
  Loading,
  Frame,
  Ring,
  shareLink,
  showConfirmDialog,
  topicIcon,
  useChineseWriting,
  Waiting,
} from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { useLearner } from "../../../learner/learner.ts";
import { dayText } from "../../../rules/calendar.ts";
import { categoryTitle } from "../../../rules/texts/categories.ts";
import { type LearningText, translationBelow } from "../../../rules/texts/texts.ts";
import { AvatarOf } from "../../accounts/index.ts";
import { ArticleSharing } from "./articleSharing.ts";
import type { AccessWay } from "./visibility.ts";
import styles from "./ShareArticlePage.module.css";

/** Where an author chooses who may read a text. */
export const Page = observer(function Page({ parameters: { text: textId = "" } }: PageProps) {
  const learner = useLearner();
  const [sharing] = useState(() => new ArticleSharing(learner, textId));
  useEffect(() => sharing.follow(), [sharing]);
  const { text } = sharing;
  return (
    <LevelTheme level={text?.hskLevel ?? learner.settings.hskLevel}>
      <Frame onBack={() => journeys().goBack()} backIcon="close" landscape="top" className={styles.page}>
        {text === undefined && (
          <Waiting text="Who may read this can only be seen online.">
            <Loading>
              <Bone height={300} />
            </Loading>
          </Waiting>
        )}
        {text === null && (
          <Empty alone title="Article not found" text="Only its author can share an article." />
        )}
        {text && (
          <>
            <Cover text={text} />
            <Ways sharing={sharing} text={text} />
          </>
        )}
      </Frame>
    </LevelTheme>
  );
});

function Cover({ text }: { text: LearningText }) {
  const { writtenLine } = useChineseWriting();
  const { role } = useLearner().account;
  const [title] = text.sentences;
  const english = title ? translationBelow(title) : "";
  const words = title && writtenLine(title);
  return (
    <Card className={styles.cover}>
      <span className={styles.topic}>
        <Ring small done={0} icon={topicIcon(text.category)} />
      </span>
      <LevelFlag />
      <h1 className={styles.title}>
        <HanRunText text={words ? breakingBetween(words, words.join("")) : text.title} />
      </h1>
      {english && <p className={styles.english}>{english}</p>}
      <p className="small dim">
        {categoryTitle(text.category)} · {dayText(text.date)}
      </p>
      {role === "admin" && <p className="small dim">ARTICLE ID {text.textId}</p>}
    </Card>
  );
}

const Ways = observer(function Ways({ sharing, text }: { sharing: ArticleSharing; text: LearningText }) {
  const { surroundings } = useLearner();
  const { writtenLine } = useChineseWriting();
  const { access, readers } = sharing;
  const link = `${location.origin}/share/article/${text.textId}`;
  const [title] = text.sentences;
  const chinese = (title && writtenLine(title).join("")) ?? text.title;
  const english = title ? translationBelow(title) : "";
  const subject = `Check out this article "${chinese}"${english && ` - ${english}`}!`;

  const change = async (way: AccessWay) => {
    const on = !access[way];
    if (sharing.takesAccess(way, on)) {
      const isSure = await showConfirmDialog({
        title: "Remove access",
        message: `If you proceed, ${readers.length} ${readers.length === 1 ? "person" : "people"} will lose access to your article. Do you want to continue?`,
      });
      if (!isSure) return;
    }
    try {
      await sharing.change(way, on);
    } catch (error) {
      if (isCancelled(error)) return;
      surroundings.reportError("share article", error);
      journeys().tell("Nothing was changed. Please try again.");
    }
  };
  const way = (name: AccessWay) => ({ isOn: access[name], onChange: () => void change(name) });

  return (
    <div className={styles.ways}>
      <Way
        {...way("shared")}
        icon="link-simple"
        title="Shared"
        note="Any person with the article link can add and study this article. It also stands on your profile"
      >
        <Button short kind="quiet" icon="link-simple" onClick={() => void copyLink(link)}>
          Copy link
        </Button>
        <Button short kind="quiet" icon="share-network" onClick={() => void shareLink(link, subject)}>
          Share link
        </Button>
      </Way>
      <Way
        {...way("privateShared")}
        icon="users"
        title="Private shared"
        note="Only selected people can access and study this article"
      >
        <span className={styles.readers}>
          {readers.slice(0, 3).map((uid) => (
            <AvatarOf key={uid} uid={uid} size={40} />
          ))}
        </span>
        {readers.length > 0 && <b aria-label={`${readers.length} people`}>{readers.length}</b>}
        <Button
          short
          className={styles.manage}
          onClick={() => journeys().openPage("people", { group: "readers", text: text.textId })}
        >
          Manage access
        </Button>
      </Way>
      <Way
        {...way("private")}
        icon={sharing.isInClass ? "chalkboard-teacher" : "lock-key"}
        title={sharing.isInClass ? "Given to a class" : "Private"}
        note={
          sharing.isInClass
            ? "Only you and your classes are able to see, access and study this article"
            : "Only you are able to see, access and study this article"
        }
      />
    </div>
  );
});

interface WayProps {
  isOn: boolean;
  onChange: () => void;
  icon: IconName;
  title: string;
  note: string;
  /** What can be done once it is chosen. */
  children?: ReactNode;
}

const Way = ({ isOn, onChange, icon, title, note, children }: WayProps) => (
  <Card className={`${styles.way} ${isOn ? styles.on : ""}`}>
    <span className={styles.picture}>
      <Icon name={icon} size="small" />
    </span>
    <button type="button" role="switch" aria-checked={isOn} className={styles.choose} onClick={onChange}>
      {title}
    </button>
    <span className={styles.mark}>{isOn && <Icon name="check" size="small" bold />}</span>
    <p className={`small dim ${styles.note}`}>{note}</p>
    {isOn && children && <div className={styles.with}>{children}</div>}
  </Card>
);
