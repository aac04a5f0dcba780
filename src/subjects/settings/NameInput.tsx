import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { callAccount } from "../../cloud/account.ts";
import { isEnter, typedText } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";
import { LONGEST_NAME } from "../../rules/people/profiles.ts";
import { ownProfile } from "../accounts/index.ts";
import styles from "./SettingsSection.module.css";

/** A page that closes has no time to save what was typed, and finds it here the next time. */
const TYPED = "vexilo.name";

/** Saved when the person leaves the field or the app. An emptied field takes the old name back. */
export const NameInput = observer(function NameInput() {
  const learner = useLearner();
  const profile = learner.use(ownProfile);
  const [typed, setTyped] = useState<string>();

  function type(text: string) {
    setTyped(text);
    localStorage.setItem(TYPED, JSON.stringify([learner.uid, text]));
  }

  function save(text = typed) {
    const name = text?.trim();
    const forget = () => localStorage.removeItem(TYPED);
    setTyped(undefined);
    if (!name || name === profile.value?.name) return forget();
    profile.change({ name })?.kept.then(forget, forget);
    callAccount("setDisplayName", { name }).then(learner.accountChanged.bind(learner), (error: unknown) =>
      learner.surroundings.reportError("display name", error),
    );
  }

  useEffect(() => {
    const [uid, text] = JSON.parse(localStorage.getItem(TYPED) ?? "[]") as string[];
    if (uid === learner.uid) save(text);
    // oxlint-disable-next-line react/exhaustive-deps -- once, when the field appears
  }, [learner]);

  useEffect(() => {
    const saveWhenHidden = () => document.visibilityState === "hidden" && typed !== undefined && save();
    document.addEventListener("visibilitychange", saveWhenHidden);
    return () => document.removeEventListener("visibilitychange", saveWhenHidden);
  });

  return (
    <input
      className={styles.name}
      aria-label="Name"
      autoComplete="name"
      autoCapitalize="words"
      enterKeyHint="done"
      maxLength={LONGEST_NAME}
      value={typed ?? profile.value?.name ?? ""}
      onChange={(event) => type(typedText(event))}
      onBlur={() => save()}
      onKeyDown={(event) => {
        if (isEnter(event)) event.currentTarget.blur();
      }}
    />
  );
});
