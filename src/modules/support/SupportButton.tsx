import { observer } from "mobx-react-lite";
import { RoundButton } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { journeys } from "../../journeys/journeys.ts";
import { supportChats } from "./chat/chats.ts";

/** To the board, with the number of messages that wait. Answers have to reach the person, so a guest signs up first. */
export const SupportButton = observer(function SupportButton() {
  const open = async () => {
    if (await journeys().needAccount()) journeys().openPage("feedback");
  };
  return (
    <RoundButton
      icon="headset"
      label="Support"
      className="end"
      count={useLearner().use(supportChats).unread}
      onClick={() => void open()}
    />
  );
});
