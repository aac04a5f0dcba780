import { observer } from "mobx-react-lite";
import { useEffect, useState, type ReactNode } from "react";
import { AvatarOf } from "../accounts/index.ts";
import type { TeacherClass } from "../../content/classes.ts";
import type { TimeFilter } from "../../content/codes.ts";
import {
  Button,
  Card,
  Dialog,
  Dock,
  Horizon,
  Icon,
  Page as Frame,
  RoundButton,
  Row,
  shareLink,
  Sheet,
  showInfoDialog,
  TabBar,
  TourStep,
  useGuidedTour,
  useWide,
} from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { PageProps } from "../../journeys/pages.ts";
import { ClassOverview } from "./ClassOverview.tsx";
import { ClassSettings } from "./ClassSettings.tsx";
import { CLASS_PAGES, classPageIn, openNewLesson, turnTo, type ClassPage } from "./house.ts";
import { LessonPanel, LessonsList, type LessonFilter } from "./LessonsList.tsx";
import { StudentPanel, StudentsList } from "./StudentsList.tsx";
import { teacherClasses, type OpenClass } from "./teacherClasses.ts";
import styles from "./teacher.module.css";

interface ClassHomeProps {
  id: string;
  shown: TeacherClass;
  parameters: PageProps["parameters"];
}

/** Four pages of a class: on a phone behind a bar, on a wide screen behind a menu, with what is chosen beside. */
export const ClassHome = observer(function ClassHome({ id, shown, parameters }: ClassHomeProps) {
  const found = useLearner().use(teacherClasses).of(id);
  const page = classPageIn(parameters);
  const isWide = useWide();
  const [inviting, setInviting] = useState(false);
  const [span, setSpan] = useState<TimeFilter>("currentWeek");
  const [state, setState] = useState<LessonFilter>("all");
  const { students } = shown;
  const chosen = parameters.student ?? parameters.lesson;
  // Somebody may have finished a lesson meanwhile.
  useEffect(() => void found.load(), [found, students, page, chosen]);
  useWelcome(shown.name, parameters);

  const student = found.students.find(({ userId }) => userId === parameters.student);
  const lesson = found.records.get(parameters.lesson ?? "");
  const panel = student ? (
    <StudentPanel found={found} student={student} span={span} onSpan={setSpan} isWide={isWide} />
  ) : (
    lesson && <LessonPanel key={lesson.textId} found={found} lesson={lesson} isWide={isWide} />
  );
  if (panel && !isWide) return panel;

  const hasPanel = page === "students" || page === "lessons";
  const Layout = isWide ? Wide : Narrow;
  return (
    <>
      <Layout
        id={id}
        name={shown.name}
        page={page}
        onInvite={() => setInviting(true)}
        aside={hasPanel && (panel ?? <AsideHint page={page} found={found} />)}
      >
        {page === "overview" && <ClassOverview found={found} />}
        {page === "students" && (
          <StudentsList found={found} chosen={student?.userId} span={span} onSpan={setSpan} />
        )}
        {page === "lessons" && (
          <LessonsList found={found} chosen={lesson?.textId} state={state} onState={setState} />
        )}
        {page === "settings" && <ClassSettings found={found} />}
      </Layout>
      <Invitation open={inviting} shown={shown} onClose={() => setInviting(false)} />
    </>
  );
});

const AsideHint = observer(function AsideHint({ page, found }: { page: ClassPage; found: OpenClass }) {
  const isEmpty = page === "students" ? found.students.length === 0 : found.records.size === 0;
  if (isEmpty) return null;
  return <p className={styles.hint}>Click a {page.slice(0, -1)} to see here the details...</p>;
});

/** Greets the teacher of a new class once, also when the page is drawn again. */
function useWelcome(name: string, parameters: PageProps["parameters"]) {
  const { isNew, ...others } = parameters;
  useEffect(() => {
    if (isNew === undefined) return;
    turnTo(others);
    void showInfoDialog({
      icon: "chalkboard-teacher",
      title: `Welcome to your new "${name}" class!`,
      message: (
        <>
          Here you can:
          <br />- Invite students to your class.
          <br />- Create lessons for your students.
          <br />- Check the progress of your students.
        </>
      ),
    });
    // oxlint-disable-next-line react/exhaustive-deps -- once, when the class is new
  }, [isNew]);
}

interface LayoutProps {
  id: string;
  name: string;
  page: ClassPage;
  onInvite: () => void;
  /** Beside the page, where there is room. */
  aside: ReactNode;
  children: ReactNode;
}

const HOME_TOUR = "class-name back class-bar tab-overview tab-students tab-lessons tab-settings class-add";
const TABS = {
  overview: { label: "Home", title: "Home", description: "Check the class learning path here" },
  students: { label: "Students", title: "Students", description: "Check your students here" },
  lessons: { label: "Lessons", title: "Lessons", description: "Check your lessons created here" },
  settings: {
    label: "Setting",
    title: "Settings",
    description: "Manage here your class or account settings",
  },
} as const;
const PAGES = Object.keys(CLASS_PAGES) as ClassPage[];

function Narrow({ id, name, page, onInvite, children }: LayoutProps) {
  const [adding, setAdding] = useState(false);
  const { uid } = useLearner();
  useGuidedTour(adding ? undefined : "classHome", HOME_TOUR);
  return (
    <Frame
      title={
        <TourStep tourKey="class-name" title="Classroom" description="This is the classroom you are in">
          <span>{name} Classroom</span>
        </TourStep>
      }
      landscape="foot"
      onBack={() => journeys().goBack()}
      backExplained="Here you go back to select a classroom"
      actions={<AvatarOf uid={uid} size={48} />}
      dock={
        <Dock>
          <RoundButton
            icon="chat-teardrop-text"
            label="Feedback"
            className="left"
            onClick={() => journeys().openFeedbackForm()}
          />
          <TourStep
            tourKey="class-bar"
            title="Navigation Bar"
            description="Click the icons in here to navigate to other sections of the app"
            targetRadius={30}
          >
            <TabBar
              label="Class"
              current={page}
              onChoose={(chosen) => turnTo({ class: id, page: chosen })}
              items={PAGES.map((key) => {
                const { label, ...explained } = TABS[key];
                return { key, icon: CLASS_PAGES[key].icon, label, explained };
              })}
            />
          </TourStep>
          <TourStep tourKey="class-add" title="Add" description="Click here to add a new lesson or student">
            <RoundButton
              kind="filled"
              icon="plus"
              label="Add lesson or student"
              className="end"
              onClick={() => setAdding(true)}
            />
          </TourStep>
        </Dock>
      }
    >
      {children}
      <Sheet open={adding} onClose={() => setAdding(false)} title="Add" titleHidden>
        <Row
          icon="user-plus"
          title="Add Student"
          onClick={() => {
            setAdding(false);
            onInvite();
          }}
        />
        <Row
          icon="book-open"
          title="Add Lesson"
          onClick={() => {
            setAdding(false);
            openNewLesson(id);
          }}
        />
      </Sheet>
    </Frame>
  );
}

const MENU = {
  overview: "Navigate to the treepath of your class here",
  students: "Check your students here",
  lessons: "Check your lessons created here",
  settings: "Manage here your class or account settings",
} as const;

function Wide({ id, name, page, onInvite, aside, children }: LayoutProps) {
  const { preferences } = useLearner();
  const isHomeKnown = preferences.value.playedShowcase.home === true;
  useGuidedTour("classHome", "class-name class-invite class-new class-page");
  useGuidedTour(
    isHomeKnown ? "classMenu" : undefined,
    PAGES.map((key) => `menu-${key}`).join(" ") + " menu-select",
  );
  const item = (
    key: string,
    description: string,
    icon: Parameters<typeof Icon>[0]["name"],
    label: string,
  ) => (
    <TourStep key={key} tourKey={`menu-${key}`} title={label} description={description} targetRadius={16}>
      <button
        type="button"
        aria-current={key === page ? "page" : undefined}
        onClick={() => (key === "select" ? journeys().goBack() : turnTo({ class: id, page: key }))}
      >
        <Icon name={icon} filled={key === page} />
        {label}
      </button>
    </TourStep>
  );
  return (
    <div className={styles.desk}>
      <nav className={styles.menu} aria-label="Class">
        <Horizon />
        <p className={styles.brand}>Vexilo</p>
        {PAGES.map((key) => item(key, MENU[key], CLASS_PAGES[key].icon, CLASS_PAGES[key].name))}
        <div className={styles.select}>
          {item("select", "Here you can go back to select a classroom", "arrows-clockwise", "Select Class")}
        </div>
      </nav>
      <main className={styles.work}>
        {page !== "settings" && (
          <header className={styles.head}>
            <TourStep tourKey="class-name" title="Classroom" description="This is the classroom you are in">
              <h1>{name} Classroom</h1>
            </TourStep>
            <TourStep
              tourKey="class-invite"
              title="Invite"
              description="Click here to invite a student to your class"
            >
              <Button short kind="quiet" icon="user-plus" onClick={onInvite}>
                Invite
              </Button>
            </TourStep>
            <TourStep tourKey="class-new" title="New lesson" description="And here to create a new lesson">
              <Button short icon="plus" onClick={() => openNewLesson(id)}>
                New lesson
              </Button>
            </TourStep>
          </header>
        )}
        {children}
      </main>
      {aside && <aside className={styles.aside}>{aside}</aside>}
    </div>
  );
}

/** The link by which students join. */
function Invitation({ open, shown, onClose }: { open: boolean; shown: TeacherClass; onClose: () => void }) {
  const link = `${location.origin}/teaching/?key=${shown.link}`;
  const share = () =>
    void shareLink(
      link,
      `Join to ${shown.name} classroom`,
      `Join ${shown.name} class to improve your chinese journey. Click on the following link to join:`,
    );
  return (
    <Dialog
      open={open}
      onClose={onClose}
      title="Invite link to class"
      message="Invite your students by clicking the link shown below."
      buttons={
        <Button short kind="quiet" onClick={onClose}>
          Close
        </Button>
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
