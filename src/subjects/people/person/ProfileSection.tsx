import { Frame } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { PersonView } from "./PersonView.tsx";

/** The learner as others see them. */
export const Section = () => (
  <Frame landscape="top">
    <PersonView uid={useLearner().uid} />
  </Frame>
);
