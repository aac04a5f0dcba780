import { observer } from "mobx-react-lite";
import { useState, type ComponentType, type ReactNode } from "react";
import { Button, Card, Columns, Frame, SettingsRow } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { openWebPage, PRIVACY, TERMS } from "../../journeys/webPages.ts";
import { useLearner } from "../../learner/learner.ts";
import { APP_VERSION } from "../../rules/version.ts";
import { EmailVerificationSheet, RolesSheet } from "../accounts/index.ts";
import { OBSTACLES, speakingObstacle } from "../exercises/index.ts";
import { AccountCard, ProfileHead, VerificationHint } from "./AccountCard.tsx";
import { GuidesReset } from "./GuidesReset.tsx";
import { LatestNotices } from "./LatestNotices.tsx";
import { NotificationHints } from "./NotificationHints.tsx";
import { BETA, DICTIONARY, EXERCISE_ROWS, GENERAL, NOTIFICATIONS, type SettingRow } from "./settingRows.ts";
import { signOut } from "./signOut.ts";
import { TestingSheet } from "./TestingSheet.tsx";
import styles from "./SettingsSection.module.css";

export const Section = observer(function SettingsSection() {
  const learner = useLearner();
  const [isVerifying, setVerifying] = useState(false);
  const verify = () => setVerifying(true);
  const rows = (group: readonly SettingRow[]) => <Rows group={group} />;
  return (
    <Frame landscape="foot">
      <ProfileHead />
      <Columns>
        <>
          <Group title="Account" note="Manage account details">
            <AccountCard onVerify={verify} />
          </Group>
          <Group title="General" note="Manage general preferences">
            <Card rows>
              {rows(GENERAL)}
              <GuidesReset />
              {rows([BETA])}
            </Card>
          </Group>
          <Group title="Dictionary" note="Manage dictionary preferences">
            <Card rows>{rows(DICTIONARY)}</Card>
          </Group>
        </>
        <>
          <Group title="Exercises" note="Manage exercise preferences">
            <Card rows>{rows(EXERCISE_ROWS)}</Card>
          </Group>
          <Group title="Miscellaneous" note="Terms & conditions, privacy">
            <div className="abreast">
              <Button kind="quiet" short onClick={() => openWebPage("Terms", TERMS)}>
                Terms
              </Button>
              <Button kind="quiet" short onClick={() => openWebPage("Privacy", PRIVACY)}>
                Privacy
              </Button>
              <Button
                kind="quiet"
                short
                icon="trash"
                className={styles.delete}
                onClick={() => journeys().openPage("deleteAccount")}
              >
                Delete
              </Button>
              {learner.account.role === "admin" && <SheetButton label="Roles" Sheet={RolesSheet} />}
              {["developer", "admin"].includes(learner.account.role) && (
                <SheetButton label="Testing" Sheet={TestingSheet} />
              )}
              {["teacher", "admin"].includes(learner.account.role) && (
                <Button kind="quiet" short onClick={() => journeys().openEntrance("teacher")}>
                  Classes
                </Button>
              )}
            </div>
          </Group>
          <Group title="Notifications" note="Manage notifications & emails">
            <NotificationHints />
            <VerificationHint onClick={verify}>
              Your email is not verified. To receive email notifications, please verify your email address, by
              tapping here
            </VerificationHint>
            <Card rows>{rows(NOTIFICATIONS)}</Card>
            <div className="abreast">
              <LatestNotices />
            </div>
          </Group>
        </>
      </Columns>
      {/* One for both notices: a mail that was just sent isn't offered again. */}
      <EmailVerificationSheet open={isVerifying} onClose={() => setVerifying(false)} />
      <footer className={styles.foot}>
        <Button kind="quiet" icon="sign-out" onClick={() => void signOut(learner)}>
          Sign out
        </Button>
        <p className="small dim">App version: {APP_VERSION}</p>
        <Button
          kind="plain"
          onClick={() => journeys().openPage("web", { title: "Thanks", address: "/notice.html" })}
        >
          Made with the work of others
        </Button>
      </footer>
    </Frame>
  );
});

interface SheetButtonProps {
  label: string;
  Sheet: ComponentType<{ open: boolean; onClose: () => void }>;
}

function SheetButton({ label, Sheet }: SheetButtonProps) {
  const [open, setOpen] = useState(false);
  return (
    <>
      <Button kind="quiet" short onClick={() => setOpen(true)}>
        {label}
      </Button>
      <Sheet open={open} onClose={() => setOpen(false)} />
    </>
  );
}

function Group({ title, note, children }: { title: string; note: string; children: ReactNode }) {
  return (
    <section className={styles.group}>
      <header>
        <h2>{title}</h2>
        <p className="small dim">{note}</p>
      </header>
      {children}
    </section>
  );
}

const Rows = observer(function Rows({ group }: { group: readonly SettingRow[] }) {
  const learner = useLearner();
  const { settings: store } = learner;
  const settings = store.value;
  const isDeaf = (row: SettingRow) => row.needsSpeech && speakingObstacle(learner) === "missing";
  return group
    .filter(({ isShown }) => isShown?.(settings) ?? true)
    .map((row) => (
      <SettingsRow
        key={row.title}
        titleText={row.title}
        subtitleText={isDeaf(row) ? OBSTACLES.missing : row.rests?.(settings) || row.note}
        leadingIcon={row.icon}
        active={!isDeaf(row) && (row.active?.(settings) ?? true)}
        control={row.control(settings, (changes) => store.change(changes))}
      />
    ));
});
