import { observer } from "mobx-react-lite";
import { Button, Horizon, Icon, TourStep, useGuidedTour, Wordmark } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { ALL_CLASS_PAGES, CLASS_PAGES, openNewLesson, turnTo, type ClassFrameProps } from "../classPages.ts";
import { ClassHeading } from "./ClassHeading.tsx";
import styles from "./WideClass.module.css";

const MENU = {
  overview: "Navigate to the treepath of your class here",
  students: "Check your students here",
  lessons: "Check your lessons created here",
  settings: "Manage here your class or account settings",
} as const;

export const WideClass = observer(function WideClass(props: ClassFrameProps) {
  const { id, name, page, onInvite, aside, chosen, children } = props;
  const { preferences } = useLearner();
  const isHomeKnown = preferences.value.playedShowcase.home === true;
  useGuidedTour("classHome", "class-name class-invite class-new class-page");
  useGuidedTour(
    isHomeKnown ? "classMenu" : undefined,
    ALL_CLASS_PAGES.map((key) => `menu-${key}`).join(" ") + " menu-select",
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
        onClick={() => turnTo(key === "select" ? {} : { class: id, page: key })}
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
        <p className={styles.brand}>
          <Wordmark />
        </p>
        <TourStep
          tourKey="class-page"
          title={CLASS_PAGES[page].name}
          description="This shows the current active screen. Click here to navigate to other parts of the app"
          targetRadius={16}
        >
          <div className={styles.pages}>
            {ALL_CLASS_PAGES.map((key) => item(key, MENU[key], CLASS_PAGES[key].icon, CLASS_PAGES[key].name))}
          </div>
        </TourStep>
        <div className={styles.select}>
          {item("select", "Here you can go back to select a classroom", "arrows-clockwise", "Select Class")}
        </div>
      </nav>
      <main>
        <header className={styles.head}>
          <ClassHeading name={name} page={page} as="h1" />
          {page !== "settings" && (
            <>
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
            </>
          )}
        </header>
        {children}
      </main>
      {aside && (
        <aside className={styles.aside} aria-label={chosen ?? "Details"}>
          {aside}
        </aside>
      )}
      <p className="unseen" role="status">
        {chosen && `${chosen}: details beside the list`}
      </p>
    </div>
  );
});
