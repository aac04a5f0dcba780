/*
 * Offers a new version in a sheet with a single Update button. `needed` changes the title, adds a
 * sentence and takes away the means to dismiss the sheet, while the button works the same in both
 * cases. Closing and updating are separate paths: only closing calls `onClose`.
 */
import { useState } from "react";
import { Bear, Button, Sheet } from "../../controls/index.ts";
import styles from "./news.module.css";

interface UpdateSheetProps {
  /** The running version is no longer supported: the only way is on. */
  needed: boolean;
  onUpdate: () => Promise<void>;
  onClose: () => void;
}

/** Offers the version that lies ready on the phone. */
export function UpdateSheet({ needed, onUpdate, onClose }: UpdateSheetProps) {
  const [open, setOpen] = useState(true);
  const [busy, setBusy] = useState(false);
  // Used twice: as the hidden title of the sheet and as the visible heading, so that both say the
  // same.
  const title = `Update ${needed ? "needed" : "available"}`;
  const close = () => {
    setOpen(false);
    onClose();
  };
  // Turns the button busy before the installation starts. The sheet is not closed here and the
  // promise is not awaited.
  const update = () => {
    setBusy(true);
    void onUpdate();
  };
  return (
    <Sheet
      open={open}
      onClose={close}
      title={title}
      titleHidden
      dismissible={!needed}
      foot={
        <Button wide busy={busy} onClick={update}>
          Update
        </Button>
      }
    >
      <div className={styles.update}>
        <Bear pose="waving" height={200} />
        <h2 className={styles.title}>{title}</h2>
        <p>
          A new version of Vexilo is available, with new features & bug fixes to make your Chinese learning
          experience even better! 🐻❄️
          {needed &&
            " To continue using the app you will need to upgrade, as this version of the app is no longer supported"}
        </p>
      </div>
    </Sheet>
  );
}
