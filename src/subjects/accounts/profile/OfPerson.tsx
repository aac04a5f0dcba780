import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { Bone, Empty, Loading, NoConnection, Frame } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import { shownName, type UserProfile } from "../../../rules/people/profiles.ts";
import { profiles, useProfile } from "./profileStore.ts";

interface OfPersonProps {
  uid: string;
  children: (profile: UserProfile) => ReactNode;
}

/** Shows something of a person as soon as their profile is known. */
export const OfPerson = observer(function OfPerson({ uid, children }: OfPersonProps) {
  const allProfiles = useLearner().use(profiles);
  const profile = useProfile(uid);
  if (profile === undefined) {
    return (
      <Loading>
        <Bone height={300} />
      </Loading>
    );
  }
  if (profile === "missing") return <Empty title="Deleted user" />;
  if (profile !== "unreachable") return children(profile);
  return <NoConnection text="Who this is can only be seen online." onRetry={() => allProfiles.retry(uid)} />;
});

/** A page about a person, with their name at its head. */
export const PageOfPerson = observer(function PageOfPerson(props: OfPersonProps) {
  const profile = useLearner().use(profiles).of(props.uid);
  const name = typeof profile === "object" ? shownName(profile) : undefined;
  return (
    <Frame title={name} landscape="foot" onBack={() => journeys().goBack()}>
      <OfPerson {...props} />
    </Frame>
  );
});
