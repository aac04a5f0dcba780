import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Button, Chip, Dialog, Icon } from "../../../controls/index.ts";
import { AVATAR_COLLECTIONS, type AvatarCollection } from "../../../rules/people/avatars.ts";
import { capitalised } from "../../../rules/wording.ts";
import type { AvatarCatalogue } from "./avatarCatalogue.ts";
import styles from "./AvatarPicker.module.css";

/** Which collections to show: a working choice until "Save". */
export const AvatarFilter = observer(function AvatarFilter({ catalogue }: { catalogue: AvatarCatalogue }) {
  const [open, setOpen] = useState(false);
  const [selection, setSelection] = useState<readonly AvatarCollection[]>([]);
  const toggle = (name: AvatarCollection) =>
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
        <span>{capitalised(catalogue.filter.join(", ") || "all collections")}</span>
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
          {AVATAR_COLLECTIONS.map((name) => (
            <Chip key={name} kind={selection.includes(name) ? "on" : "rest"} onClick={() => toggle(name)}>
              {capitalised(name)}
            </Chip>
          ))}
        </div>
      </Dialog>
    </>
  );
});
