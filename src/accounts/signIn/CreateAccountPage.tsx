import { observer } from "mobx-react-lite";
import { useState } from "react";
import { callAccount } from "../../cloud/accounts.ts";
import { Bear, Field, Page as Frame } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { SignInForm } from "./signInForm.ts";
import { SignInPanel } from "./SignInPanel.tsx";
import styles from "./LoginPage.module.css";

/** A new account with a name, without being a guest first. */
export const Page = observer(function Page() {
  const [name, setName] = useState("");
  const [form] = useState(
    () =>
      new SignInForm("signUp", {
        async onSignedIn() {
          // The account exists; its name can also be given with the first questions.
          await callAccount("setDisplayName", { name: name.trim() }).catch(() => {});
        },
        async onDone({ emailVerified }) {
          await journeys().startSession();
          if (!emailVerified) journeys().openEntrance("0n85");
        },
      }),
  );
  return (
    <Frame landscape="top" onBack={() => journeys().openEntrance("start")} className={styles.page}>
      <Bear pose="waving" height={150} className={styles.bear} />
      <SignInPanel form={form} returnTo="/">
        <Field
          label="Name"
          icon="user"
          autoComplete="name"
          maxLength={40}
          value={name}
          onChange={setName}
          disabled={form.busy}
        />
      </SignInPanel>
    </Frame>
  );
});
