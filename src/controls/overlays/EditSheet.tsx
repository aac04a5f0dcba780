import type { ReactNode } from "react";
import { ProgressButton, type SaveProgress } from "../buttons/ProgressButton.tsx";
import { showAppDialog } from "./appDialogs.ts";
import { Sheet } from "./Sheet.tsx";

interface EditSheetProps {
  open: boolean;
  title: string;
  /** Something was changed and isn't saved yet. */
  changed: boolean;
  progress: SaveProgress;
  onSave: () => void;
  /** Leaves without saving. */
  onClose: () => void;
  children: ReactNode;
}

/** A sheet in which something is edited: "Save changes" at its foot, and a question before changes are lost. */
export function EditSheet({ open, title, changed, progress, onSave, onClose, children }: EditSheetProps) {
  const leave = () => {
    if (!changed) return onClose();
    void showAppDialog({
      title: "Save changes?",
      message: "You have unsaved changes. Do you want to save them before leaving?",
      icon: "warning",
      primaryLabel: "Discard",
      primaryIsRisky: true,
      onPrimary: onClose,
      secondaryLabel: "Cancel",
      onSecondary: () => {},
    });
  };
  return (
    <Sheet
      open={open}
      title={title}
      onClose={leave}
      foot={
        <ProgressButton
          wide
          progress={progress}
          doneLabel="Saved"
          disabled={!changed && progress === "waiting"}
          onClick={onSave}
        >
          Save changes
        </ProgressButton>
      }
    >
      {children}
    </Sheet>
  );
}
