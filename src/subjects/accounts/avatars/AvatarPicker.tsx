import { observer } from "mobx-react-lite";
import { useEffect, useRef, useState } from "react";
import {
  Avatar,
  Button,
  Card,
  Chip,
  Dialog,
  drawingAddress,
  Icon,
  Loading,
  RoundButton,
  showInfoDialog,
  Spinner,
  useArrowKeys,
} from "../../../controls/index.ts";
import type { AvatarCatalogue } from "./avatarCatalogue.ts";
import type { AvatarChoice } from "./avatarChoice.ts";
import { COLLECTION_NAMES, type AvatarId, type CollectionName } from "./catalogue.ts";
import styles from "./AvatarPicker.module.css";

interface AvatarPickerProps {
  choice: AvatarChoice;
  catalogue: AvatarCatalogue;
  /** Stands under the picture. */
  name: string;
}

/** A drawn avatar, or a photo of one's own. Anyone who shows it saves the choice. */
export const AvatarPicker = observer(function AvatarPicker({ choice, catalogue, name }: AvatarPickerProps) {
  const file = useRef<HTMLInputElement>(null);
  const grid = useArrowKeys<HTMLDivElement>();

  async function takePhoto(chosen: File | undefined) {
    if (!chosen || (await choice.choosePhoto(chosen))) return;
    await showInfoDialog({
      title: "This is no picture",
      message: "Vexilo can't show this file. Please choose a photo or another picture.",
      icon: "warning",
    });
  }

  return (
    <div className={styles.picker}>
      <div className={styles.current}>
        <RoundButton icon="shuffle" label="Random avatar" onClick={() => void choice.chooseRandom()} />
        <Avatar name={name} picture={choice.address} size={140} quarterTurns={choice.previewTurns} />
        <div className={styles.photo}>
          <RoundButton icon="camera" label="Upload a photo" onClick={() => file.current?.click()} />
          {choice.canTurn && (
            <RoundButton icon="arrow-counter-clockwise" label="Turn the photo" onClick={choice.turn} />
          )}
        </div>
      </div>
      {name && <p className="strong">{name}</p>}
      <input
        ref={file}
        type="file"
        accept="image/*"
        hidden
        onChange={(event) => {
          void takePhoto(event.target.files?.[0]);
          // The same file can be chosen again.
          event.target.value = "";
        }}
      />
      <Filter catalogue={catalogue} />
      <div className={styles.grid} {...grid}>
        {catalogue.visible.map((id) => (
          <AvatarTile key={id} id={id} catalogue={catalogue} choice={choice} />
        ))}
        {catalogue.hasMore && <MoreTile catalogue={catalogue} />}
      </div>
      {choice.isPreparing && (
        <div className={styles.preparing} role="status">
          <Card>
            Preparing your image...
            <Spinner />
          </Card>
        </div>
      )}
    </div>
  );
});

/**
 * The next avatars come when the end of the grid comes into view; a tap brings them, too. With the keyboard only
 * that does: otherwise nobody would get past them.
 */
const MoreTile = observer(function MoreTile({ catalogue }: { catalogue: AvatarCatalogue }) {
  const tile = useRef<HTMLButtonElement>(null);
  const { count } = catalogue;
  useEffect(() => {
    const watcher = new IntersectionObserver((entries) => {
      const hasKeyboard = tile.current?.parentElement?.querySelector(":focus-visible");
      if (!hasKeyboard && entries.some(({ isIntersecting }) => isIntersecting)) catalogue.showMore();
    });
    watcher.observe(tile.current!);
    return () => watcher.disconnect();
    // With each page again: on a large screen the tile may still be in view.
  }, [catalogue, count]);
  return (
    <button
      ref={tile}
      type="button"
      className={styles.tile}
      aria-label="More avatars"
      onClick={catalogue.showMore}
    >
      <Icon name="plus" />
    </button>
  );
});

interface AvatarTileProps {
  id: AvatarId;
  catalogue: AvatarCatalogue;
  choice: AvatarChoice;
}

const AvatarTile = observer(function AvatarTile({ id, catalogue, choice }: AvatarTileProps) {
  useEffect(() => void catalogue.draw(id), [catalogue, id]);
  const drawing = catalogue.drawings.get(id);
  const chosen = choice.chosenId === id;
  return (
    <button
      type="button"
      className={styles.tile}
      aria-pressed={chosen}
      aria-label={`Avatar ${id.replace("_", " ")}`}
      onClick={() => void choice.choose(id)}
    >
      {drawing ? <img src={drawingAddress(drawing)} alt="" /> : <Loading>{null}</Loading>}
    </button>
  );
});

/** Which collections to show: a working choice until "Save". */
const Filter = observer(function Filter({ catalogue }: { catalogue: AvatarCatalogue }) {
  const [open, setOpen] = useState(false);
  const [selection, setSelection] = useState<readonly CollectionName[]>([]);
  const toggle = (name: CollectionName) =>
    setSelection(
      selection.includes(name) ? selection.filter((other) => other !== name) : [...selection, name],
    );
  return (
    <>
      <button
        type="button"
        className={styles.filter}
        aria-label="Choose collections"
        onClick={() => {
          setSelection(catalogue.filter);
          setOpen(true);
        }}
      >
        <Icon name="funnel" />
        <span>{catalogue.filter.join(", ") || "all collections"}</span>
      </button>
      <Dialog
        open={open}
        onClose={() => setOpen(false)}
        title="Select which avatars to show"
        buttons={
          <>
            <Button short kind="quiet" onClick={() => setOpen(false)}>
              Cancel
            </Button>
            <Button
              short
              onClick={() => {
                catalogue.applyFilter(selection);
                setOpen(false);
              }}
            >
              Save
            </Button>
          </>
        }
      >
        <Button kind="plain" short disabled={selection.length === 0} onClick={() => setSelection([])}>
          Reset filters
        </Button>
        <div className={styles.chips}>
          {COLLECTION_NAMES.map((name) => (
            <Chip key={name} kind={selection.includes(name) ? "on" : "rest"} onClick={() => toggle(name)}>
              {name}
            </Chip>
          ))}
        </div>
      </Dialog>
    </>
  );
});
