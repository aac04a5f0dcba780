import { observer } from "mobx-react-lite";
import { useState } from "react";
import { EditSheet, showInfoDialog } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { ownProfile } from "../profile/ownProfile.ts";
import { AvatarCatalogue } from "./avatarCatalogue.ts";
import { AvatarChoice } from "./avatarChoice.ts";
import { AvatarPicker } from "./AvatarPicker.tsx";

interface AvatarSheetProps {
  open: boolean;
  onClose: () => void;
}

/** Changes one's own picture later. */
export const AvatarSheet = observer(function AvatarSheet({ open, onClose }: AvatarSheetProps) {
  const learner = useLearner();
  const profile = learner.use(ownProfile);
  const [catalogue] = useState(() => new AvatarCatalogue(learner.surroundings.random));
  const [choice, setChoice] = useState(() => new AvatarChoice({ catalogue, profile }));
  const close = () => {
    onClose();
    choice.giveUp();
    // What was not saved is gone with the sheet.
    setChoice(new AvatarChoice({ catalogue, profile }));
  };

  async function save() {
    try {
      if (await choice.save()) close();
    } catch {
      await showInfoDialog({
        title: "Your photo could not be sent",
        message: "Please check your connection and try again, or choose an avatar.",
        icon: "warning",
      });
    }
  }

  return (
    <EditSheet
      open={open}
      title="Choose your avatar"
      changed={choice.hasChanges}
      progress={choice.progress}
      onSave={() => void save()}
      onClose={close}
    >
      {open && <AvatarPicker choice={choice} catalogue={catalogue} name={profile.value?.name ?? ""} />}
    </EditSheet>
  );
});
