import { observer } from "mobx-react-lite";
import { isCancelled } from "../../../cloud/errors.ts";
import { MenuButton, showConfirmDialog, showNotice } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { board } from "./board.ts";
import type { ThreadProps } from "./SupportStatus.tsx";

const LONGEST_QUOTE = 30;

export const SupportMenu = observer(function SupportMenu({ thread }: ThreadProps) {
  const threads = useLearner().use(board);
  const { tabState, feedback, userId, userNamesMap } = thread;
  const remove = async () => {
    const characters = Array.from(feedback);
    const quote =
      characters.length > LONGEST_QUOTE ? `${characters.slice(0, LONGEST_QUOTE).join("")}...` : feedback;
    const isSure = await showConfirmDialog({
      title: "Delete feedback",
      message: `Are you sure you want to delete this feedback by ${userNamesMap[userId] ?? "Unknown"}?\n\n${quote}`,
      proceed: "Delete",
      cancel: "Cancel",
    });
    if (!isSure) return;
    await threads.delete(thread).then(
      () => showNotice("Feedback deleted"),
      (error: unknown) =>
        isCancelled(error) || showNotice("The feedback could not be deleted. Please try again."),
    );
  };
  return (
    <MenuButton
      flat
      label="More"
      actions={[
        tabState === "active"
          ? { label: "Move to Archive", icon: "archive", onClick: () => threads.move(thread, "archive") }
          : { label: "Move to Active", icon: "arrow-up", onClick: () => threads.move(thread, "active") },
        { label: "Delete", icon: "trash", risky: true, onClick: () => void remove() },
      ]}
    />
  );
});
