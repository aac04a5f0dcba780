import { observer } from "mobx-react-lite";
import { Activity } from "react";
import { Button, Frame, Screen } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { PageProps } from "../../journeys/pages.ts";
import { useLearner } from "../../learner/learner.ts";
import { ClassHome } from "./class/ClassHome.tsx";
import { ClassSelection } from "./class/ClassSelection.tsx";
import { NO_SUCH_CLASS, turnTo } from "./classPages.ts";
import { ForTeachers, NoClass } from "./ForTeachers.tsx";
import { WaitingForClasses } from "./parts/WaitingForClasses.tsx";
import { teacherClasses } from "./teacherClasses.ts";

/** The teachers' pages. The address says which class, which page of it, and what is chosen there. */
export function Page({ parameters }: PageProps) {
  const { class: id } = parameters;
  return (
    <ForTeachers>
      {/* Whoever comes back from a class finds the list as it was left. */}
      <Activity mode={id === undefined ? "visible" : "hidden"}>
        <Screen>
          <ClassSelection />
        </Screen>
      </Activity>
      {id !== undefined && <OneClass key={id} id={id} parameters={parameters} />}
    </ForTeachers>
  );
}

const OneClass = observer(function OneClass({ id, parameters }: PageProps & { id: string }) {
  const classes = useLearner().use(teacherClasses);
  const teacherClass = classes.records.get(id);
  if (!teacherClass) {
    if (classes.all)
      return (
        <NoClass {...NO_SUCH_CLASS}>
          <Button onClick={() => turnTo({})}>To your classes</Button>
        </NoClass>
      );
    return (
      <Frame onBack={() => journeys().goBack()} landscape="foot">
        <WaitingForClasses />
      </Frame>
    );
  }
  return <ClassHome id={id} teacherClass={teacherClass} parameters={parameters} />;
});
