import { Frame } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { OfPerson } from "../../accounts/index.ts";
import { AwardsPanel } from "./AwardsPanel.tsx";

/** The learner's own awards. */
export const Section = () => (
  <Frame landscape="foot">
    <OfPerson uid={useLearner().uid}>{(profile) => <AwardsPanel profile={profile} />}</OfPerson>
  </Frame>
);
