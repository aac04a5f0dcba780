import { useMemo, useState } from "react";
import { Bone, Empty, Loading, Page as Frame } from "../../../controls/index.ts";
import { useLearner } from "../../../data/learner.ts";
import { useAnswer } from "../../../data/useAnswer.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { Unreachable } from "../Unreachable.tsx";
import { PersonView } from "./PersonView.tsx";

/** The person behind a link that somebody sent. */
export function Page({ parameters: { link = "" } }: PageProps) {
  const { cloud } = useLearner();
  const [attempt, setAttempt] = useState(0);
  const finding = useMemo(
    () =>
      cloud.read(`shared_profiles/${link}`).then(
        (profile) => ({ uid: profile?.user_id }),
        () => "unreachable" as const,
      ),
    // oxlint-disable-next-line react/exhaustive-deps -- another attempt finds again
    [cloud, link, attempt],
  );
  const owner = useAnswer(finding);
  return (
    <Frame heading="Profile" landscape="top" onBack={() => journeys().goBack()}>
      {owner === undefined ? (
        <Loading>
          <Bone height={300} />
        </Loading>
      ) : owner === "unreachable" ? (
        <Unreachable onRetry={() => setAttempt(attempt + 1)} />
      ) : typeof owner.uid === "string" ? (
        <PersonView uid={owner.uid} />
      ) : (
        <Empty title="Profile not found" text="The link is incomplete, or the person has left Vexilo." />
      )}
    </Frame>
  );
}
