import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import type { UserProfile } from "../../content/profiles.ts";
import { Bone, Button, Empty, Loading } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { profiles, useProfile } from "./profiles.ts";

interface OfPersonProps {
  uid: string;
  children: (profile: UserProfile) => ReactNode;
}

/** Shows something of a person as soon as their profile is known. */
export const OfPerson = observer(function OfPerson({ uid, children }: OfPersonProps) {
  const known = useLearner().use(profiles);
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
  return (
    <Empty title="No connection" text="Who this is can only be seen online.">
      <Button kind="quiet" onClick={() => known.retry(uid)}>
        Try again
      </Button>
    </Empty>
  );
});
