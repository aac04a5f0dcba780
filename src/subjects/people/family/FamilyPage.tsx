import { observer } from "mobx-react-lite";
import { useState } from "react";
import {
  Bear,
  Bone,
  Button,
  Card,
  Columns,
  copyLink,
  Loading,
  Frame,
  Row,
  shareLink,
  showConfirmDialog,
  Switch,
  Waiting,
} from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useAction } from "../../../journeys/useAction.ts";
import { useLearner } from "../../../learner/learner.ts";
import { PeopleList } from "../PeopleList.tsx";
import { PersonRow } from "../PersonRow.tsx";
import { familyStore } from "./familyStore.ts";
import styles from "./family.module.css";

/** The learner's family. Its administrator invites people and chooses them, the others see who belongs. */
export const Page = observer(function Page() {
  const learner = useLearner();
  const { family } = learner.use(familyStore);
  const isAdministrator = !family || family.administrator === learner.uid;
  const ways = (
    <div className={styles.part}>
      {!family && <Bear pose="sitting" height={96} className={styles.bear} />}
      {isAdministrator && <InviteLink />}
      {isAdministrator && <Members count={family?.members.length ?? 0} />}
      {!isAdministrator && <WayOut />}
    </div>
  );
  return (
    <Frame title="Family group" landscape="foot" onBack={() => journeys().goBack()}>
      {family === undefined ? (
        <Waiting>
          <Loading>
            <Bone height={300} />
          </Loading>
        </Waiting>
      ) : family ? (
        <Columns>
          <div className={styles.part}>
            <PeopleList uids={family.members}>
              {(uid) => (
                <PersonRow uid={uid}>
                  {uid === family.administrator && <span className="dim">Admin</span>}
                </PersonRow>
              )}
            </PeopleList>
          </div>
          {ways}
        </Columns>
      ) : (
        ways
      )}
    </Frame>
  );
});

/** Whoever looks after a family adds people without asking them. */
const WayOut = observer(function WayOut() {
  const store = useLearner().use(familyStore);
  const { busy, run } = useAction("You could not leave.");
  const leave = async () => {
    const isSure = await showConfirmDialog({
      title: "Leave this family?",
      message: "You start a family of your own, and can invite others to it.",
      proceed: "Leave",
      cancel: "Cancel",
    });
    if (isSure) await store.change({ inviteLink: false });
  };
  return (
    <Button kind="quiet" busy={busy} onClick={() => run(leave)}>
      Leave and start my own family
    </Button>
  );
});

const InviteLink = observer(function InviteLink() {
  const store = useLearner().use(familyStore);
  const { id, inviteLinkOn = false } = store.family ?? {};
  const { busy, run } = useAction("The link could not be changed.");
  /** Shows until the server has taken it. */
  const [asked, setAsked] = useState(inviteLinkOn);
  const change = (inviteLink: boolean) => {
    if (busy) return;
    setAsked(inviteLink);
    run(async () => {
      await store.change({ inviteLink });
    });
  };

  const link = `${location.origin}/joinfamily/?id=${id ?? ""}`;
  return (
    <Card rows>
      <Row
        icon="link-simple"
        title="Family invite link"
        note="Anyone who opens this link can join your family, until you switch it off or remove a member"
      >
        <Switch label="Family invite link" on={busy ? asked : inviteLinkOn} onChange={change} />
      </Row>
      {inviteLinkOn && (
        <div className={`abreast ${styles.actions}`}>
          <Button short kind="quiet" icon="link-simple" onClick={() => void copyLink(link)}>
            Copy link
          </Button>
          <Button
            short
            kind="quiet"
            icon="share-network"
            onClick={() => void shareLink(link, "Join my Vexilo family")}
          >
            Share link
          </Button>
        </div>
      )}
    </Card>
  );
});

async function openMembers() {
  if (await journeys().needAccount()) journeys().openPage("people", { group: "family" });
}

const Members = ({ count }: { count: number }) => (
  <Card rows>
    <Row
      icon="users"
      title="Family members"
      note="Manage your family members' access. You can add new members by searching for them or remove existing members at any time"
      value={count || undefined}
    />
    <div className={`abreast ${styles.actions}`}>
      <Button short kind="quiet" icon="users-three" onClick={() => void openMembers()}>
        Manage access
      </Button>
    </div>
  </Card>
);
