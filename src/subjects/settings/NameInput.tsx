import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { ownProfile } from "../accounts/index.ts";
import { callAccount } from "../../cloud/account.ts";
import { LONGEST_NAME } from "../../rules/people/profiles.ts";
import { isEnter } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";
import styles from "./SettingsSection.module.css";

/** A page that is loaded anew has no time to save what was typed, and finds it here. */
const TYPED = "vexilo.name";

/** Saved when the person leaves the field. An emptied field takes the old name back. */
export const NameInput = observer(function NameInput() {
  const learner = useLearner();
  const profile = learner.use(ownProfile);
  const [typed, setTyped] = useState<string>();

  function type(text: string) {
    setTyped(text);
    sessionStorage.setItem(TYPED, JSON.stringify([learner.uid, text]));
  }

  function save(text = typed) {
    const name = text?.trim();
    setTyped(undefined);
    sessionStorage.removeItem(TYPED);
    if (!name || name === profile.value?.name) return;
    profile.change({ name });
    callAccount("setDisplayName", { name }).then(learner.accountChanged.bind(learner), (error: unknown) =>
      learner.surroundings.reportError("display name", error),
    );
  }

  useEffect(() => {
    const [uid, text] = JSON.parse(sessionStorage.getItem(TYPED) ?? "[]") as string[];
    if (uid === learner.uid) save(text);
    // oxlint-disable-next-line react/exhaustive-deps -- once, when the field appears
  }, [learner]);

  return (
    <input
      className={styles.name}
      aria-label="Name"
      autoComplete="name"
      autoCapitalize="words"
      enterKeyHint="done"
      maxLength={LONGEST_NAME}
      value={typed ?? profile.value?.name ?? ""}
      onChange={(event) => type(event.target.value)}
      onBlur={() => save()}
      onKeyDown={(event) => {
        if (isEnter(event)) event.currentTarget.blur();
      }}
    />
  );
});
