import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { RoundButton } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { journeys } from "../../journeys/journeys.ts";
import { supportChats } from "./chat/chats.ts";

/** To the board, with the number of messages that wait. Its answers need an account that they can reach. */
export const SupportButton = observer(function SupportButton() {
  const learner = useLearner();
  const { unread, isSupport } = learner.use(supportChats);
  useEffect(() => {
    // Support has thousands of threads: most are here by the time the board opens.
    if (isSupport) void import("./board/board.ts").then(({ board }) => learner.use(board).active);
  }, [learner, isSupport]);
  const open = async () => {
    if (await journeys().needAccount()) journeys().openPage("feedback");
  };
  return (
    <RoundButton icon="headset" label="Support" className="end" count={unread} onClick={() => void open()} />
  );
});
