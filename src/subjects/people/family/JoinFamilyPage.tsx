import { observer } from "mobx-react-lite";
import { useCallback } from "react";
import { isCloudError } from "../../../cloud/errors.ts";
import type { Reply } from "../../../cloud/functions.ts";
import { Bear, Bone, Button, Empty, Loading, NoConnection, Frame } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { untilAnswered } from "../../../journeys/untilAnswered.ts";
import { useAction } from "../../../journeys/useAction.ts";
import { useOnceInView } from "../../../journeys/useOnceInView.ts";
import { useLearner } from "../../../learner/learner.ts";
import { useAnswer } from "../../../learner/useAnswer.ts";
import { family } from "../../../rules/people/families.ts";
import { PersonRow } from "../PersonRow.tsx";
import { familyStore } from "./familyStore.ts";
import styles from "./family.module.css";

const REFUSALS: Record<Exclude<Reply<"joinFamily">, "joined">, string> = {
  closed: "This link no longer lets anybody in. Ask for a new one.",
  full: "Max family members reached",
  administrator: "You manage a family yourself. Remove its members first, then you can join another.",
};

/** An invitation to a family, behind the link that somebody sent. */
export const Page = observer(function Page({ parameters: { id = "" } }: PageProps) {
  const learner = useLearner();
  const { cloud } = learner;
  const own = learner.use(familyStore).family;
  const isMember = own?.id === id;
  const hasOthers = !isMember && own != null && own.members.length > 1;
  const managesOthers = hasOthers && own.administrator === learner.uid;
  const { busy, run } = useAction("You could not join.");
  const onceInView = useOnceInView();
  const find = useCallback(
    () =>
      cloud.read(family.at(id)).then(
        (stored) => stored && family.fromCloud(stored),
        // Only an open invitation may be read by those who don't belong.
        (error: unknown) => (isCloudError(error, "permission-denied") ? null : Promise.reject(error)),
      ),
    [cloud, id],
  );
  const { value: invitingFamily, knowledge, askAgain } = useAnswer(find);

  const join = async () => {
    const answer = await untilAnswered(cloud.act("joinFamily", id));
    if (answer === "joined") onceInView(() => journeys().replacePage("family"));
    else journeys().tell(REFUSALS[answer]);
  };

  return (
    <Frame title="Family group" landscape="foot" onBack={() => journeys().goBack()}>
      {knowledge === "loading" && (
        <Loading>
          <Bone height={300} />
        </Loading>
      )}
      {knowledge === "unreachable" && <NoConnection onRetry={askAgain} />}
      {invitingFamily === null && (
        <Empty title="No invitation" text={REFUSALS.closed}>
          {/* Members may have come by this link, and only look for their family. */}
          {own && <Button onClick={() => journeys().replacePage("family")}>Open my family group</Button>}
        </Empty>
      )}
      {invitingFamily && (
        <div className={styles.part}>
          <Bear pose="waving" className={styles.bear} />
          <h2 className={styles.question}>Join this family?</h2>
          <PersonRow uid={invitingFamily.administrator} />
          <p className="small dim">
            {managesOthers ? REFUSALS.administrator : "Members of a family see who else belongs to it."}
            {hasOthers && !managesOthers && " You leave the family you are in now."}
          </p>
          {isMember || managesOthers ? (
            <Button onClick={() => journeys().replacePage("family")}>
              {isMember ? "You are a member" : "Manage my family"}
            </Button>
          ) : (
            <Button busy={busy} onClick={() => run(join)}>
              Join
            </Button>
          )}
        </div>
      )}
    </Frame>
  );
});
