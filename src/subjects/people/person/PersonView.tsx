import { observer } from "mobx-react-lite";
import {
  Amount,
  Button,
  ChoiceButton,
  Columns,
  Icon,
  shareLink,
  type IconName,
} from "../../../controls/index.ts";
import { findFriends } from "../../../journeys/findFriends.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { untilAnswered } from "../../../journeys/untilAnswered.ts";
import { useAction } from "../../../journeys/useAction.ts";
import type { Known } from "../../../learner/knowledge.ts";
import { useLearner } from "../../../learner/learner.ts";
import { ownFigures } from "../../../learner/progress/ownFigures.ts";
import { shownName, type UserProfile } from "../../../rules/people/profiles.ts";
import { unlockedAwards } from "../../../rules/study/standings.ts";
import { entriesFromRows } from "../../../rules/texts/textListEntry.ts";
import { things } from "../../../rules/wording.ts";
import { OfPerson, ownProfile, PersonAvatar } from "../../accounts/index.ts";
import { AwardsStrip } from "../../progress/index.ts";
import { TextList, openText } from "../../texts/index.ts";
import { FOLLOW_LISTS, type FollowList } from "./followLists.ts";
import styles from "./person.module.css";

/** What everybody may see of a person. */
export const PersonView = ({ uid }: { uid: string }) => (
  <OfPerson uid={uid}>{(profile) => <Profile uid={uid} profile={profile} />}</OfPerson>
);

const Profile = observer(function Profile({ uid, profile }: { uid: string; profile: UserProfile }) {
  const learner = useLearner();
  const isOwn = uid === learner.uid;
  return (
    <>
      <header className={`on-scene ${styles.who}`}>
        <PersonAvatar profile={profile} size={124} />
        <h2 className="title">{shownName(profile)}</h2>
      </header>
      <div className={styles.counts}>
        <Count uid={uid} list="following" people={profile.following} />
        <Count uid={uid} list="followers" people={profile.followers} />
      </div>
      <Columns>
        <>
          <div className="abreast">
            <ShareButton uid={uid} name={shownName(profile)} />
            {isOwn ? <AddFriends /> : <FollowButton uid={uid} name={shownName(profile)} />}
          </div>
          <Figures profile={profile} />
        </>
        <>
          <AwardsStrip profile={profile} />
          <SharedArticles profile={profile} isOwn={isOwn} />
        </>
      </Columns>
    </>
  );
});

interface CountProps {
  uid: string;
  list: FollowList;
  people: readonly string[];
}

const Count = ({ uid, list, people }: CountProps) => (
  <button
    type="button"
    disabled={people.length === 0}
    onClick={() => journeys().openPage("follows", { uid, list })}
  >
    <b>{people.length.toLocaleString("en")}</b>
    {FOLLOW_LISTS[list]}
  </button>
);

function ShareButton({ uid, name }: { uid: string; name: string }) {
  const { cloud } = useLearner();
  const { busy, run } = useAction("The link could not be made.");
  const share = async () => {
    const id = await cloud.call("shareProfile", uid);
    void shareLink(`${location.origin}/profile/${id}`, `Link to user profile:\n${name}`);
  };
  return (
    <Button kind="quiet" icon="share-network" busy={busy} onClick={() => run(share)}>
      Share
    </Button>
  );
}

const AddFriends = () => (
  <Button icon="user-plus" onClick={() => void findFriends()}>
    Add Friends
  </Button>
);

const FollowButton = observer(function FollowButton({ uid, name }: { uid: string; name: string }) {
  const learner = useLearner();
  const own = learner.use(ownProfile);
  const { busy, run } = useAction(`This did not reach ${name}.`);
  const change = (follow: boolean) => async () => {
    const done = await untilAnswered(
      learner.cloud.act(follow ? "followUser" : "unfollowUser", { profileUserId: uid }),
    );
    if (!done.success) throw new Error(done.error);
  };
  return (
    <ChoiceButton
      main
      icon="user-plus"
      labels={["Follow", "Following"]}
      about={name}
      chosen={own.value?.following.includes(uid) ?? false}
      busy={busy || !own.value}
      onChange={(follow) => run(change(follow))}
    />
  );
});

/** Friends have 0 for what the profile doesn't tell. Of the learner the phone knows more than the profile. */
const Figures = observer(function Figures({ profile }: { profile: UserProfile }) {
  const learner = useLearner();
  const { streak, totalWordsStudied, totalArticlesCompleted } =
    profile.userId === learner.uid
      ? ownFigures(learner)
      : { streak: 0, totalWordsStudied: 0, totalArticlesCompleted: 0, ...profile };
  const awards = unlockedAwards(profile.awardsProgress);
  return (
    <div className={styles.figures}>
      <Figure icon="fire" tone={streak ? "flame" : "cold"} value={streak} label="day streak" />
      <Figure icon="cards" value={totalWordsStudied} label={`${things(totalWordsStudied, "word")} studied`} />
      <Figure
        icon="book-open"
        value={totalArticlesCompleted}
        label={`${things(totalArticlesCompleted, "lesson")} completed`}
      />
      <Figure icon="medal" value={awards} label={`${things(awards, "award")} achieved`} />
    </div>
  );
});

interface FigureProps {
  icon: IconName;
  tone?: "flame" | "cold" | "words";
  value: Known<number>;
  label: string;
}

const Figure = ({ icon, tone = "words", value, label }: FigureProps) => (
  <p className={styles.figure}>
    <Icon name={icon} filled className={tone} />
    <b>
      <Amount value={value} />
    </b>
    <span>{label}</span>
  </p>
);

/** What this person shares with everybody. */
function SharedArticles({ profile, isOwn }: { profile: UserProfile; isOwn: boolean }) {
  const { reportError } = useLearner().surroundings;
  const rows = profile.sharedArticles ?? {};
  const entries = entriesFromRows(
    Object.keys(rows),
    rows,
    (fault) => reportError("read shared article", fault),
    isOwn ? { creatorId: profile.userId } : {},
  );
  if (entries.length === 0) return null;
  return (
    <section>
      <h2 className={styles.title}>Shared articles</h2>
      <TextList entries={entries} onOpen={openText} showLevel />
    </section>
  );
}
