import { observer } from "mobx-react-lite";
import { RoundButton } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { useLearner } from "../../learner/learner.ts";
import { waitingAtSupport } from "./waiting.ts";

/** To the board, with the number of answers that wait. Its answers need an account that they can reach. */
export const SupportButton = observer(function SupportButton() {
  const learner = useLearner();
  const open = async () => {
    if (await journeys().needAccount()) journeys().openPage("feedback");
  };
  return (
    <RoundButton
      icon="headset"
      label="Support"
      className="end"
      count={waitingAtSupport(learner)}
      onClick={() => void open()}
    />
  );
});
