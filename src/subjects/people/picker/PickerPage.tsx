import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { isCancelled } from "../../../cloud/errors.ts";
import {
  Bone,
  ChoiceButton,
  Dock,
  Empty,
  Field,
  Loading,
  NameBar,
  Frame,
  ProgressButton,
  showAppDialog,
  tellWhenFree,
  useSwipeAway,
  NoConnection,
  Waiting,
} from "../../../controls/index.ts";
import { useBackStep } from "../../../journeys/backStep.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { useOnceInView } from "../../../journeys/useOnceInView.ts";
import { useLearner } from "../../../learner/learner.ts";
import { shownName } from "../../../rules/people/profiles.ts";
import { profiles, type KnownProfile } from "../../accounts/index.ts";
import { PeopleList } from "../PeopleList.tsx";
import { PersonRow } from "../PersonRow.tsx";
import { GROUPS } from "./groups.ts";
import { PeoplePicker } from "./peoplePicker.ts";
import styles from "../people.module.css";

/** Picks people: friends to follow, members of the family, readers of an article. */
export const Page = observer(function Page({ parameters }: PageProps) {
  const learner = useLearner();
  const people = learner.use(profiles);
  const [picker] = useState(() => {
    const name = parameters.group as keyof typeof GROUPS;
    const group = (GROUPS[name] ?? GROUPS.friends)(learner, parameters.text ?? "");
    return new PeoplePicker(group, {
      search: people.search.bind(people),
      ask: learner.surroundings.ask,
    });
  });
  const { group, section, hasChanges } = picker;
  const isKnown = group.saved !== undefined;
  useEffect(() => group.follow?.(), [group]);

  async function save(): Promise<boolean> {
    if (!(await journeys().needAccount())) return false;
    try {
      const refused = await picker.save();
      if (refused.length > 0) void tellRefused(refused);
      return true;
    } catch (error) {
      if (isCancelled(error)) return false;
      learner.surroundings.reportError("save people", error);
      journeys().tell("Your changes could not be saved. Please try again.");
      return false;
    }
  }

  const tellRefused = (uids: readonly string[]) => {
    const names = uids.map((uid) => nameFrom(people.of(uid))).join(", ");
    return tellWhenFree({
      title: "Some users not added",
      message: picker.isFull
        ? `${names}: your family has ${group.most} members already.`
        : `${names}: you can add people who follow you and have no other family. Everybody else joins by your family invite link.`,
    });
  };

  const onceInView = useOnceInView();
  const leave = () => {
    if (!picker.hasChanges) return journeys().goBack();
    void showAppDialog({
      title: "Save changes?",
      message: "You have made changes to your settings. Would you like to save these changes?",
      icon: "warning",
      primaryLabel: "Yes",
      onPrimary: () => void save().then((isSaved) => isSaved && onceInView(journeys().goBack)),
      secondaryLabel: "No",
      onSecondary() {
        picker.discard();
        journeys().goBack();
      },
    });
  };
  useBackStep(hasChanges, leave);

  return (
    <Frame
      title={group.name}
      names={
        isKnown && (
          <NameBar
            label="People"
            items={{ chosen: group.name, search: "Search" }}
            current={section}
            onChoose={picker.show}
          />
        )
      }
      onBack={leave}
      landscape="foot"
      dock={
        // Comes with the first change: a grey button would only cover the list.
        (hasChanges || picker.progress !== "waiting") && (
          <Dock>
            <ProgressButton wide progress={picker.progress} doneLabel="Saved" onClick={() => void save()}>
              Save changes
            </ProgressButton>
          </Dock>
        )
      }
    >
      {!isKnown ? (
        <Waiting>
          <Loading>
            <Bone height={300} />
          </Loading>
        </Waiting>
      ) : section === "chosen" ? (
        <Chosen picker={picker} />
      ) : (
        <Search picker={picker} />
      )}
    </Frame>
  );
});

const nameFrom = (profile?: KnownProfile) =>
  typeof profile === "object" ? shownName(profile) : "Deleted user";

const Chosen = observer(function Chosen({ picker }: { picker: PeoplePicker }) {
  const { listed, group } = picker;
  if (listed.length === 0) return <Empty bear="waving" {...group.whenEmpty} />;
  return <PeopleList uids={listed}>{(uid) => <ChosenRow uid={uid} picker={picker} />}</PeopleList>;
});

const ChosenRow = observer(function ChosenRow({ uid, picker }: { uid: string; picker: PeoplePicker }) {
  const stays = uid === picker.group.administrator?.();
  const swipe = useSwipeAway(stays ? undefined : () => picker.choose(uid, false));
  return (
    <div {...swipe}>
      <PersonRow uid={uid}>
        {stays ? <span className="dim">Admin</span> : <Choice uid={uid} picker={picker} />}
      </PersonRow>
    </div>
  );
});

const Choice = observer(function Choice({ uid, picker }: { uid: string; picker: PeoplePicker }) {
  const { chosen, isFull, group } = picker;
  const choose = (isChosen: boolean) =>
    isChosen && isFull ? journeys().tell(group.full) : picker.choose(uid, isChosen);
  const profile = useLearner().use(profiles).of(uid);
  const unsaved = picker.isUnsaved(uid);
  return (
    <div className={styles.choice}>
      <ChoiceButton
        labels={group.labels}
        about={typeof profile === "object" ? shownName(profile) : undefined}
        chosen={chosen.includes(uid)}
        unsaved={unsaved}
        onChange={choose}
      />
      {unsaved && <span className="tiny dim">Not saved yet</span>}
    </div>
  );
});

const foundCount = (count: number) => `${count || "No"} ${count === 1 ? "person" : "people"} found`;

const Search = observer(function Search({ picker }: { picker: PeoplePicker }) {
  const { typed, matches, search, group } = picker;
  const { account } = useLearner();
  return (
    <div className="stack">
      <Field
        label="Name or email"
        type="search"
        icon="magnifying-glass"
        autoCapitalize="words"
        begins
        raised
        value={typed}
        onChange={(text) => void picker.type(text)}
      />
      <p className="unseen" role="status">
        {search === "answered" && foundCount(matches.length)}
      </p>
      {search === "idle" && <Empty bear="waving" {...group.beforeSearch} />}
      {search === "unreachable" && <NoConnection onRetry={() => void picker.type(typed)} />}
      {search === "refused" && (
        <Empty
          title="Enough searched for today"
          text={
            account.isGuest
              ? "With an account you can search for more people."
              : "You can search for people again tomorrow."
          }
        />
      )}
      {search === "answered" && matches.length === 0 && (
        <Empty
          title="No results found"
          text={"No users matched your search.\nTry a different name or email"}
        />
      )}
      {/* Those who were found for an earlier name can't be chosen for this one. */}
      <div className={styles.found} inert={search === "waiting"}>
        <PeopleList uids={matches}>
          {(uid) => (
            <PersonRow uid={uid}>
              <Choice uid={uid} picker={picker} />
            </PersonRow>
          )}
        </PeopleList>
      </div>
    </div>
  );
});
