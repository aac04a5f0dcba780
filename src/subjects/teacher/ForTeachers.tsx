import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { Button, Empty, Frame } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { useLearner } from "../../learner/learner.ts";

/** Around each page about classes: the role of a teacher can end while one is open. */
export const ForTeachers = observer(function ForTeachers({ children }: { children: ReactNode }) {
  if (["teacher", "admin"].includes(useLearner().account.role)) return children;
  return (
    <NoClass
      title="Classes are for teachers"
      text="Ask us if you teach Chinese and want a class of your own."
    >
      <Button onClick={() => journeys().openPage("chat")}>Ask us</Button>
      <Button kind="quiet" onClick={() => journeys().requestTab("lessons")}>
        To the lessons
      </Button>
    </NoClass>
  );
});

/** In place of a class. */
export const NoClass = ({ title, text, children }: { title: string; text: string; children?: ReactNode }) => (
  <Frame onBack={() => journeys().goBack()} landscape="foot">
    <Empty alone title={title} text={text}>
      {children}
    </Empty>
  </Frame>
);
