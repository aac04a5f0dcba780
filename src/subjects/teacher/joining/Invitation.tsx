import { Button, Card, copyLink, Dialog, Icon, shareLink } from "../../../controls/index.ts";
import type { TeacherClass } from "../../../rules/people/classes.ts";
import { classTitle } from "../classPages.ts";
import styles from "./Invitation.module.css";

/** The link by which students join. */
export function Invitation({
  open,
  teacherClass,
  onClose,
}: {
  open: boolean;
  teacherClass: TeacherClass;
  onClose: () => void;
}) {
  const { name } = teacherClass;
  const link = `${location.origin}/teaching/?key=${teacherClass.link}`;
  const share = () =>
    void shareLink(
      link,
      `Join to ${classTitle(name, "classroom")}`,
      `Join ${classTitle(name, "class")} to improve your Chinese journey. Click on the following link to join:`,
    );
  return (
    <Dialog
      open={open}
      onClose={onClose}
      title="Invite link to class"
      message="Invite your students by clicking the link shown below."
      buttons={
        <>
          <Button short kind="quiet" onClick={onClose}>
            Close
          </Button>
          <Button short onClick={() => void copyLink(link)}>
            Copy link
          </Button>
        </>
      }
    >
      <Card className={styles.link} onClick={share}>
        <Icon name="link-simple" />
        <span>{link}</span>
      </Card>
      <p className="small dim">
        They can join with a new created account or sign in with an already existing Vexilo account.
      </p>
    </Dialog>
  );
}
