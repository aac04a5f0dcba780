import { makeAutoObservable } from "mobx";
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Button, Chip, Frame, RoundButton, TourStep, useGuidedTour } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { useLearner } from "../../learner/learner.ts";
import type { LearnerStore } from "../../learner/surroundings.ts";
import { isEditor } from "../../rules/records/codes.ts";
import type { TextListEntry } from "../../rules/texts/textListEntry.ts";
import { HSK_LEVELS, levelName } from "../../rules/words/hskLevels.ts";
import { openText } from "./opening.ts";
import { TextList } from "./TextList.tsx";
import styles from "./OwnSection.module.css";

/** A tap on a card opens the editor. The pencil that switches this on stands beside the tabs. */
class Editing implements LearnerStore {
  readonly ready = Promise.resolve();
  isOn = false;

  constructor() {
    makeAutoObservable(this, { ready: false }, { autoBind: true });
  }

  toggle() {
    this.isOn = !this.isOn;
  }

  close() {}
}
const editing = () => new Editing();

/** Texts that the learner wrote. Editors can look at the published lessons here as well. */
export const Section = observer(function Section() {
  const learner = useLearner();
  const { account, textLists } = learner;
  const mode = learner.use(editing);
  const [published, setPublished] = useState(false);
  const [level, setLevel] = useState(0);
  const all = published ? textLists.published : textLists.own;
  useGuidedTour("ownArticles", "add");
  const entries = level ? all?.filter((entry) => entry.hskLevel === level) : all;
  const edit = (entry: TextListEntry) => {
    // Who comes back wants to read.
    if (mode.isOn) mode.toggle();
    void openEditor(entry);
  };
  const isFilteredOut = level > 0 && entries?.length === 0 && all!.length > 0;
  return (
    <Frame landscape="foot">
      {isEditor(account.role) && (
        <AdminFilter {...{ published, setPublished, level, setLevel }} onOpen={textLists.followAllLevels} />
      )}
      {isFilteredOut && <p className="dim">None of {levelName(level)}.</p>}
      <TextList
        entries={entries}
        onOpen={mode.isOn ? edit : openText}
        showLevel
        isEditing={mode.isOn}
        first={published ? undefined : <AddArticle />}
        {...(!isFilteredOut && {
          empty: {
            title: "No articles created yet",
            text: "Press the button below to create and study your own articles",
            below: published ? undefined : <AddArticle />,
          },
        })}
      />
    </Frame>
  );
});

export const Action = observer(function Action() {
  const learner = useLearner();
  const { isOn, toggle } = learner.use(editing);
  const { own, published } = learner.textLists;
  const canEdit = own?.length || (isEditor(learner.account.role) && published?.length);
  if (!canEdit) return null;
  return (
    <RoundButton icon="pencil-simple" label="Edit articles" className="end" pressed={isOn} onClick={toggle} />
  );
});

/** Writing needs an account. */
async function openEditor(entry?: TextListEntry) {
  if (!(await journeys().needAccount())) return;
  if (entry) journeys().openPage("editArticle", { text: entry.id });
  else journeys().openPage("newArticle");
}

const AddArticle = () => (
  <TourStep
    tourKey="add"
    title="Add article"
    description="Write or paste a text of your own, and study it like a lesson"
    targetRadius={30}
  >
    <Button kind="quiet" icon="plus" wide className={styles.add} onClick={() => void openEditor()}>
      Add new article
    </Button>
  </TourStep>
);

interface AdminFilterProps {
  published: boolean;
  setPublished: (published: boolean) => void;
  level: number;
  setLevel: (level: number) => void;
  onOpen: () => void;
}

function AdminFilter({ published, setPublished, level, setLevel, onOpen }: AdminFilterProps) {
  const toggle = () => {
    onOpen();
    setPublished(!published);
  };
  return (
    <div className={styles.filter}>
      <Chip kind={published ? "on" : "rest"} onClick={toggle}>
        {published ? "Published" : "Private"}
      </Chip>
      {[0, ...HSK_LEVELS].map((one) => (
        <Chip key={one} kind={level === one ? "on" : "rest"} onClick={() => setLevel(one)}>
          {one === 0 ? "All" : levelName(one)}
        </Chip>
      ))}
    </div>
  );
}
