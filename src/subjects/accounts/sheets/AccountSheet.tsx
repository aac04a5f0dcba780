import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { RoundButton, Sheet } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { ownProfile } from "../profile/ownProfile.ts";
import { PersonAvatar } from "../profile/PersonAvatar.tsx";
import styles from "./AccountSheet.module.css";

export interface AccountSheetProps {
  open: boolean;
  onClose: () => void;
}

interface FrameProps extends AccountSheetProps {
  title: string;
  children: ReactNode;
}

/** The frame of the sheets about one's own account. */
export const AccountSheet = observer(function AccountSheet({ open, onClose, title, children }: FrameProps) {
  const profile = useLearner().use(ownProfile).value;
  return (
    <Sheet open={open} onClose={onClose} title={title} titleHidden>
      <RoundButton icon="x" label="Close" onClick={onClose} className={styles.close} />
      <div className={styles.sheet}>
        <PersonAvatar profile={profile} size={100} />
        <h2>{title}</h2>
        {children}
      </div>
    </Sheet>
  );
});
