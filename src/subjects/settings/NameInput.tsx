import { observer } from "mobx-react-lite";
import { useState } from "react";
import { ownProfile } from "../accounts/index.ts";
import { callAccount } from "../../cloud/account.ts";
import { LONGEST_NAME } from "../../rules/people/profiles.ts";
import { isEnter } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";
import styles from "./SettingsSection.module.css";

/** Saved when the person leaves the field. An emptied field takes the old name back. */
export const NameInput = observer(function NameInput() {
  const learner = useLearner();
  const profile = learner.use(ownProfile);
  const [typed, setTyped] = useState<string>();

  function save() {
    const name = typed?.trim();
    setTyped(undefined);
    if (!name || name === profile.value?.name) return;
    profile.change({ name });
    callAccount("setDisplayName", { name }).then(learner.accountChanged.bind(learner), (error: unknown) =>
      learner.surroundings.reportError("display name", error),
    );
  }

  return (
    <input
      className={styles.name}
      aria-label="Name"
      autoComplete="name"
      autoCapitalize="words"
      enterKeyHint="done"
      maxLength={LONGEST_NAME}
      value={typed ?? profile.value?.name ?? ""}
      onChange={(event) => setTyped(event.target.value)}
      onBlur={save}
      onKeyDown={(event) => {
        if (isEnter(event)) event.currentTarget.blur();
      }}
    />
  );
});
