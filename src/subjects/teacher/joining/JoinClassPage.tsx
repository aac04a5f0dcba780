import { useCallback, useEffect, useRef, useState } from "react";
import { isCancelled } from "../../../cloud/errors.ts";
import type { Reply } from "../../../cloud/functions.ts";
import { Bear, Button, Loading, Frame, Spinner, tellWhenFree } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { untilAnswered } from "../../../journeys/untilAnswered.ts";
import { useOnceInView } from "../../../journeys/useOnceInView.ts";
import { useLearner } from "../../../learner/learner.ts";
import { invitation, nameOfClass } from "../../../rules/people/classes.ts";
import styles from "./JoinClassPage.module.css";

const welcomeTo = (name: string) => ({
  title: "Joined to new class",
  message: `You are now part of the class ${name}. You can now access the lessons shared by your teacher.`,
});

const NOT_JOINED = {
  title: "Joining to class not possible",
  message: "The class is full or no longer available.",
};

const NEEDS_NEW_LINK = {
  title: "Joining to class not possible",
  message: "This link no longer lets anybody in. Ask your teacher for the new one.",
};

/** What became of it, in words. */
const outcomeOf = (joined: Reply<"joinClass"> | undefined) =>
  joined?.success ? welcomeTo(joined.name) : joined?.needsNewLink ? NEEDS_NEW_LINK : NOT_JOINED;

/** Behind the link that a teacher sends: whoever has an account joins at once, a guest is asked for one first. */
export function Page({ parameters: { key = "" } }: PageProps) {
  const learner = useLearner();
  const [hasStopped, setStopped] = useState(false);
  const [name, setName] = useState("");
  const hasBegun = useRef(false);
  const onceInView = useOnceInView();
  const begin = useCallback(
    async (wasTapped: boolean) => {
      const { cloud, uid, surroundings } = learner;
      setStopped(false);
      try {
        const stored = key && (await cloud.read(invitation.at(key)));
        const invited = stored
          ? invitation.fromCloud(stored, (fault) => surroundings.reportError("invitation", fault))
          : undefined;
        if (invited) setName(nameOfClass(invited));
        if (invited?.teacherId === uid)
          return onceInView(() => journeys().replaceEntrance("teacher", { class: invited.classId }));
        const mayJoin =
          !invited ||
          ((wasTapped || !learner.account.isGuest) &&
            (await journeys().needAccount("To join a class, create an account first")));
        if (!mayJoin) return setStopped(true);
        const joined = invited && (await untilAnswered(cloud.act("joinClass", { ...invited, key })));
        onceInView(() => journeys().requestTab("articles", "shared"));
        void tellWhenFree(outcomeOf(joined));
      } catch (error) {
        if (!isCancelled(error)) journeys().tell("You could not join. Check your connection and try again.");
        setStopped(true);
      }
    },
    [learner, key, onceInView],
  );
  useEffect(() => {
    if (!hasBegun.current) void begin(false);
    hasBegun.current = true;
  }, [begin]);
  return (
    <Frame title="Join a class" landscape="foot" onBack={() => journeys().goBack()}>
      {hasStopped ? (
        <div className={styles.invited}>
          <Bear pose="waving" />
          {name && <h2>{name}</h2>}
          <Button onClick={() => void begin(true)}>Join</Button>
        </div>
      ) : (
        <Loading>
          <div className={styles.invited}>
            <Spinner />
          </div>
        </Loading>
      )}
    </Frame>
  );
}
