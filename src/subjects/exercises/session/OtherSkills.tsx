import { Button } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { Parameters } from "../../../journeys/pages.ts";
import { TRAINING_SKILLS } from "../../../rules/records/codes.ts";

const OTHERS = TRAINING_SKILLS.filter((skill) => skill !== "speaking").join();

/** The way on for anyone who can't speak now: the same training with everything else. */
export const OtherSkills = ({ training }: { training: Parameters }) => (
  <Button onClick={() => journeys().replacePage("training", { ...training, skills: OTHERS })}>
    Practice other skills
  </Button>
);
