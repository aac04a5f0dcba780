import { observer } from "mobx-react-lite";
import { type ComponentProps, useState } from "react";
import { Button, Card, EmailAddress, Icon, LevelFlag, Row } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { appUpdate } from "../../learner/appUpdate.ts";
import { useLearner } from "../../learner/learner.ts";
import { shownName } from "../../rules/people/profiles.ts";
import {
  AvatarSheet,
  ChangeEmailSheet,
  ownProfile,
  PasswordResetSheet,
  PersonAvatar,
} from "../accounts/index.ts";
import { Hint } from "./Hint.tsx";
import { NameInput } from "./NameInput.tsx";
import styles from "./SettingsSection.module.css";

const SAFE_WITH_ACCOUNT =
  "With an account your progress, words and articles are safe, and follow you to every device";

export const ProfileHead = observer(function ProfileHead() {
  const profile = useLearner().use(ownProfile).value;
  const [choosing, setChoosing] = useState(false);
  return (
    <header className={styles.person}>
      <button type="button" aria-label="Change your picture" onClick={() => setChoosing(true)}>
        <PersonAvatar profile={profile} size={72} />
        <Icon name="pencil-simple" size="small" />
      </button>
      <h2 className="title">{profile && shownName(profile)}</h2>
      <LevelFlag />
      <AvatarSheet open={choosing} onClose={() => setChoosing(false)} />
    </header>
  );
});

/** Who this is to the account service, and the ways to change it. */
export const AccountCard = observer(function AccountCard({ onVerify }: { onVerify: () => void }) {
  const learner = useLearner();
  const { account } = learner;
  const [sheet, setSheet] = useState<"email" | "password">();
  const update = learner.use(appUpdate);
  const hasPassword = account.signInWith.includes("password");
  const close = () => setSheet(undefined);
  return (
    <>
      <VerificationHint onClick={onVerify}>
        Your email is not verified. Tap here to verify your email address
      </VerificationHint>
      {account.isGuest && (
        <Hint onClick={() => void journeys().needAccount(SAFE_WITH_ACCOUNT)}>
          You learn as a guest. Tap here to create an account and keep your progress saved
        </Hint>
      )}
      <Card rows>
        <Row icon="user" title="Name">
          <NameInput />
        </Row>
        <Row
          icon="envelope"
          title="Email"
          value={account.email ? <EmailAddress email={account.email} /> : "No email provided"}
          onClick={hasPassword ? () => setSheet("email") : undefined}
        />
        {hasPassword && (
          <Row icon="lock-key" title="Password" value="******" onClick={() => setSheet("password")} />
        )}
      </Card>
      <div className="abreast">
        <Button kind="quiet" short onClick={() => journeys().openPage("family")}>
          Family
        </Button>
        {update.available && (
          <Button short onClick={() => void update.install()}>
            Update
          </Button>
        )}
      </div>
      <ChangeEmailSheet open={sheet === "email"} onClose={close} />
      <PasswordResetSheet open={sheet === "password"} onClose={close} />
    </>
  );
});

/** Only for people who gave an address and never confirmed it. */
export const VerificationHint = observer(function VerificationHint(props: ComponentProps<typeof Hint>) {
  const { account } = useLearner();
  return account.isGuest || account.emailVerified ? null : <Hint {...props} />;
});
