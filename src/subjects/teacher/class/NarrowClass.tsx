import { useState } from "react";
import {
  Dock,
  Frame,
  RoundButton,
  Row,
  Sheet,
  TabBar,
  TourStep,
  useGuidedTour,
} from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import { AvatarOf } from "../../accounts/index.ts";
import { ALL_CLASS_PAGES, CLASS_PAGES, openNewLesson, turnTo, type ClassFrameProps } from "../classPages.ts";
import { ClassHeading } from "./ClassHeading.tsx";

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

export function NarrowClass({ id, name, page, onInvite, children }: ClassFrameProps) {
  const [adding, setAdding] = useState(false);
  const { uid } = useLearner();
  useGuidedTour(adding ? undefined : "classHome", HOME_TOUR);
  return (
    <Frame
      title={<ClassHeading name={name} page={page} as="span" />}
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
              items={ALL_CLASS_PAGES.map((key) => {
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
