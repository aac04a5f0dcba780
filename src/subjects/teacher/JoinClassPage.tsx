import { useCallback, useEffect, useRef, useState } from "react";
import { isCancelled } from "../../cloud/errors.ts";
import { invitation, nameOfClass } from "../../content/classes.ts";
import {
  Bear,
  Button,
  Loading,
  Page as Frame,
  showInfoDialog,
  Spinner,
  untilAnswered,
} from "../../controls/index.ts";
import { useLearner, type Learner } from "../../data/learner.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { PageProps } from "../../journeys/pages.ts";
import styles from "./teacher.module.css";

/**
 * Enters the person into the class to which they were invited. `tellName` hears what it is called. False: they don't
 * want an account.
 */
async function join(
  { cloud, uid, surroundings }: Learner,
  key: string,
  tellName: (name: string) => void,
): Promise<boolean> {
  const stored = key && (await cloud.read(`invitation_links/${key}`));
  const invited = stored
    ? invitation.fromCloud(stored, (fault) => surroundings.reportError("invitation", fault))
    : undefined;
  if (invited) tellName(nameOfClass(invited));
  if (invited?.teacherId === uid) {
    journeys().replaceEntrance("teacher", { class: invited.classId });
    return true;
  }
  if (invited && !(await journeys().needAccount("To join a class, create an account first"))) return false;
  const joined = invited && (await untilAnswered(cloud.act("joinClass", invited)));
  journeys().requestTab("articles", "shared");
  await showInfoDialog(
    joined?.success
      ? {
          title: "Joined to new class",
          message: `You are now part of the class ${joined.name}. You can now access the lessons shared by your teacher.`,
        }
      : { title: "Joining to class not possible", message: "The class is full or no longer available." },
  );
  return true;
}

/** Behind the link that a teacher sends. */
export function Page({ parameters: { key = "" } }: PageProps) {
  const learner = useLearner();
  const [hasStopped, setStopped] = useState(false);
  const [name, setName] = useState("");
  const hasBegun = useRef(false);
  const begin = useCallback(async () => {
    setStopped(false);
    try {
      setStopped(!(await join(learner, key, setName)));
    } catch (error) {
      if (!isCancelled(error)) journeys().tell("You could not join. Check your connection and try again.");
      setStopped(true);
    }
  }, [learner, key]);
  useEffect(() => {
    if (!hasBegun.current) void begin();
    hasBegun.current = true;
  }, [begin]);
  return (
    <Frame title="Join a class" landscape="foot" onBack={() => journeys().goBack()}>
      {hasStopped ? (
        <div className={styles.invited}>
          <Bear pose="waving" />
          {name && <h2>{name}</h2>}
          <Button onClick={() => void begin()}>Join</Button>
        </div>
      ) : (
        <Loading>
          <Spinner />
        </Loading>
      )}
    </Frame>
  );
}
