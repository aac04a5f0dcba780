import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useRef } from "react";
import { avatarAddress } from "../../../cloud/uploads.ts";
import {
  Avatar,
  Card,
  fetchPhoto,
  Icon,
  NoConnection,
  Photo,
  RoundButton,
  tellNoPicture,
  Spinner,
  useArrowKeys,
} from "../../../controls/index.ts";
import { useAnswer } from "../../../learner/useAnswer.ts";
import type { AvatarId } from "../../../rules/people/avatars.ts";
import type { AvatarCatalogue } from "./avatarCatalogue.ts";
import type { AvatarChoice } from "./avatarChoice.ts";
import { AvatarFilter } from "./AvatarFilter.tsx";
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
  const [first] = catalogue.matching;
  // One tells whether the others can be had.
  const fetchFace = useCallback(async () => first && fetchPhoto(avatarAddress(first)), [first]);
  const { knowledge, askAgain } = useAnswer(fetchFace);
  const hasFaces = knowledge !== "unreachable";

  async function takePhoto(chosen: File | undefined) {
    if (!chosen || (await choice.choosePhoto(chosen))) return;
    await tellNoPicture();
  }

  return (
    <div className={styles.picker}>
      <div className={styles.current}>
        <RoundButton
          icon="shuffle"
          label="Random avatar"
          disabled={!hasFaces}
          quick
          onClick={choice.chooseRandom}
        />
        <Avatar name={name} picture={choice.address} size={140} quarterTurns={choice.previewTurns} />
        <div className={styles.photo}>
          <RoundButton icon="camera" label="Upload a photo" onClick={() => file.current?.click()} />
          {choice.canTurn && (
            <RoundButton icon="arrow-counter-clockwise" label="Turn the photo" onClick={choice.turn} />
          )}
        </div>
      </div>
      {name && <p className={`strong ${styles.name}`}>{name}</p>}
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
      {hasFaces ? (
        <>
          <AvatarFilter catalogue={catalogue} />
          <div className={styles.grid} {...grid}>
            {catalogue.visible.map((id) => (
              <AvatarTile key={id} id={id} choice={choice} />
            ))}
            {catalogue.hasMore && <MoreTile catalogue={catalogue} />}
          </div>
        </>
      ) : (
        <NoConnection text="These faces come as soon as you are online." onRetry={askAgain} />
      )}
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

const AvatarTile = observer(function AvatarTile({ id, choice }: { id: AvatarId; choice: AvatarChoice }) {
  return (
    <button
      type="button"
      className={styles.tile}
      aria-pressed={choice.chosenId === id}
      aria-label={`Avatar ${id.replace("_", " ")}`}
      onClick={() => choice.choose(id)}
    >
      <Photo src={avatarAddress(id)} instead={<Icon name="user" />} />
    </button>
  );
});
