import { useCallback } from "react";
import { Bone, Empty, Loading, NoConnection, Frame } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { useLearner } from "../../../learner/learner.ts";
import { useAnswer } from "../../../learner/useAnswer.ts";
import { sharedProfile } from "../../../rules/people/profiles.ts";
import { PersonView } from "./PersonView.tsx";

/** The person behind a link that somebody sent. */
export function Page({ parameters: { link = "" } }: PageProps) {
  const { cloud } = useLearner();
  const find = useCallback(() => cloud.read(sharedProfile.at(link)), [cloud, link]);
  const { value: profile, knowledge, askAgain } = useAnswer(find);
  return (
    <Frame heading="Profile" landscape="top" onBack={() => journeys().goBack()}>
      {knowledge === "loading" ? (
        <Loading>
          <Bone height={300} />
        </Loading>
      ) : knowledge === "unreachable" ? (
        <NoConnection onRetry={askAgain} />
      ) : typeof profile?.user_id === "string" ? (
        <PersonView uid={profile.user_id} />
      ) : (
        <Empty title="Profile not found" text="The link is incomplete, or the person has left Vexilo." />
      )}
    </Frame>
  );
}
