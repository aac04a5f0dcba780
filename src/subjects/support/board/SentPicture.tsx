import { useState } from "react";
import { fileAddress } from "../../../cloud/uploads.ts";
import { Button, Dialog, Photo, RoundButton } from "../../../controls/index.ts";
import styles from "./SentPicture.module.css";

interface SentPictureProps {
  /** In the server's storage. */
  path: string;
  /** A button that shows the picture, instead of a small picture that shows the large one. */
  asButton?: boolean;
}

export function SentPicture({ path, asButton }: SentPictureProps) {
  const [open, setOpen] = useState(false);
  const show = () => setOpen(true);
  // In a discussion it was there a moment ago: a tunnel keeps it back.
  const missing = asButton ? "Image not found" : "Error loading image";
  const picture = <Photo src={fileAddress(path)} instead={<p className="dim">{missing}</p>} />;
  return (
    <>
      {asButton ? (
        <RoundButton kind="flat" icon="image" label="Screenshot" onClick={show} />
      ) : (
        <button type="button" className={styles.small} aria-label="Show image" onClick={show}>
          {picture}
        </button>
      )}
      <Dialog
        open={open}
        onClose={() => setOpen(false)}
        title={asButton ? "Screenshot" : "Picture"}
        buttons={
          <Button short kind="quiet" onClick={() => setOpen(false)}>
            Close
          </Button>
        }
      >
        <div className={styles.large}>{picture}</div>
      </Dialog>
    </>
  );
}
