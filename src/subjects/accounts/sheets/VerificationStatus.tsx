import { Icon, Spinner } from "../../../controls/index.ts";
import styles from "./AccountSheet.module.css";

/** Waits for the link in the mail to be followed, and says when it was. */
export const VerificationStatus = ({ verified, waiting }: { verified: boolean; waiting: string }) => (
  <div className={verified ? `${styles.status} ${styles.done}` : styles.status} role="status">
    {verified ? (
      <span className={styles.mark}>
        <Icon name="check" bold />
      </span>
    ) : (
      <Spinner size={32} />
    )}
    {verified ? "Email verification successful" : waiting}
  </div>
);
