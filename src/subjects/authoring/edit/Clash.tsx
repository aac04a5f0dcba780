import type { ReactNode } from "react";
import { Button } from "../../../controls/index.ts";
import styles from "./LineCard.module.css";

interface ClashProps {
  /** What somebody else made of it. */
  children: ReactNode;
  onChosen: (isMine: boolean) => void;
}

/** Two people changed the same: the author chooses whose words stay. */
export const Clash = ({ children, onChosen }: ClashProps) => (
  <div className={styles.clash} role="group" aria-label="Changed by somebody else">
    <p className="tiny dim" role="alert">
      Somebody else changed this meanwhile
    </p>
    {children}
    <div className="line">
      <Button short kind="plain" onClick={() => onChosen(false)}>
        Take theirs
      </Button>
      <Button short onClick={() => onChosen(true)}>
        Keep mine
      </Button>
    </div>
  </div>
);
