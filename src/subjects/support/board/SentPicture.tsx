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
  return (
    <>
      {asButton ? (
        <RoundButton kind="flat" icon="image" label="Screenshot" onClick={show} />
      ) : (
        <button type="button" className={styles.small} aria-label="Show image" onClick={show}>
          <Picture path={path} />
        </button>
      )}
      <Dialog
        open={open}
        onClose={() => setOpen(false)}
        title="Screenshot"
        buttons={
          <Button short kind="quiet" onClick={() => setOpen(false)}>
            Close
          </Button>
        }
      >
        <div className={styles.large}>
          <Picture path={path} />
        </div>
      </Dialog>
    </>
  );
}

const Picture = ({ path }: { path: string }) => (
  <Photo src={fileAddress(path)} instead={<p className="dim">Image not found</p>} />
);
