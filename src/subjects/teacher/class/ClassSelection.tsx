import { observer } from "mobx-react-lite";
import { useState } from "react";
import {
  Bear,
  Button,
  Card,
  Dialog,
  Field,
  Icon,
  Frame,
  RoundButton,
  TourStep,
  useGuidedTour,
} from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useAction } from "../../../journeys/useAction.ts";
import { useOnceInView } from "../../../journeys/useOnceInView.ts";
import { useLearner } from "../../../learner/learner.ts";
import { LONGEST_CLASS_NAME, type TeacherClass } from "../../../rules/people/classes.ts";
import { counted } from "../../../rules/wording.ts";
import { PersonAvatar, profiles } from "../../accounts/index.ts";
import { openTeacherPage } from "../classPages.ts";
import { WaitingForClasses } from "../parts/WaitingForClasses.tsx";
import { teacherClasses } from "../teacherClasses.ts";
import styles from "./ClassSelection.module.css";

export const ClassSelection = observer(function ClassSelection() {
  const learner = useLearner();
  const classes = learner.use(teacherClasses).inOrder;
  const [naming, setNaming] = useState(false);
  useGuidedTour(classes && !naming ? "selectClass" : undefined, "add-class");
  return (
    <Frame title="Classes" landscape="foot" onBack={() => journeys().goBack()}>
      {!classes ? (
        <WaitingForClasses />
      ) : (
        <div className={styles.classes}>
          <Bear pose="waving" height={110} />
          <h2>{classes.length === 0 ? "Add a new class below:" : "Choose a class to enter to:"}</h2>
          {classes.length > 0 && (
            <div className="cards">
              {classes.map((one) => (
                <ClassCard key={one.id} {...one} />
              ))}
            </div>
          )}
          <TourStep
            tourKey="add-class"
            title="New class"
            description="Click here to add a new class"
            targetRadius={16}
          >
            {/* Who taps the words means the button, too. */}
            <label className={styles.newClass}>
              <RoundButton
                kind="filled"
                icon="plus"
                label="Add a class"
                big
                onClick={() => setNaming(true)}
              />
              <span className="strong" aria-hidden="true">
                New class
              </span>
            </label>
          </TourStep>
        </div>
      )}
      {naming && <ClassName onClose={() => setNaming(false)} />}
    </Frame>
  );
});

const MOST_FACES = 5;

/** A class with some of those who are in it. */
const ClassCard = observer(function ClassCard({
  id,
  name,
  students,
}: TeacherClass & { readonly id: string }) {
  const people = useLearner().use(profiles);
  // Whoever is leaving Vexilo has no profile any more, and isn't in the list of students.
  const present = students.filter((uid) => people.of(uid) !== "missing");
  return (
    <Card className={`line ${styles.class}`} onClick={() => openTeacherPage({ class: id })}>
      <span className="grow">
        <b>{name}</b>
        <span className={styles.size}>{counted(present.length, "student")}</span>
      </span>
      <span className={styles.faces}>
        {present.slice(0, MOST_FACES).map((uid) => {
          const profile = people.of(uid);
          return (
            <PersonAvatar
              key={uid}
              profile={typeof profile === "object" ? profile : undefined}
              nobody={typeof profile === "string"}
              size={40}
            />
          );
        })}
      </span>
      <Icon name="caret-right" size="small" />
    </Card>
  );
});

function ClassName({ onClose }: { onClose: () => void }) {
  const classes = useLearner().use(teacherClasses);
  const [id] = useState(() => crypto.randomUUID().replaceAll("-", ""));
  const [name, setName] = useState("");
  const { busy, run } = useAction("The class could not be created.");
  const onceInView = useOnceInView();
  const add = () =>
    run(async () => {
      await classes.add(id, name);
      onceInView(() => {
        onClose();
        openTeacherPage({ class: id, isNew: "yes" });
      });
    });
  return (
    <Dialog
      open
      onClose={onClose}
      title="Name for the class:"
      dismissible={name === ""}
      buttons={
        <>
          <Button short kind="quiet" onClick={onClose}>
            Back
          </Button>
          <Button short disabled={name.trim() === ""} busy={busy} onClick={add}>
            Next
          </Button>
        </>
      }
    >
      <Field
        label="Enter the name of the class here"
        value={name}
        onChange={setName}
        maxLength={LONGEST_CLASS_NAME}
        onEnter={() => name.trim() !== "" && add()}
        begins
      />
    </Dialog>
  );
}
