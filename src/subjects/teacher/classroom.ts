import { computed, makeObservable, observable, observableRef, runInAction } from "mobx";
import { isCloudError } from "../../cloud/errors.ts";
import type { Argument } from "../../cloud/functions.ts";
import { QUERIES } from "../../cloud/queries.ts";
import { untilAnswered } from "../../journeys/untilAnswered.ts";
import type { Clock } from "../../learner/clock.ts";
import { FollowedRecords } from "../../learner/followedRecords.ts";
import type { Known } from "../../learner/knowledge.ts";
import type { Surroundings } from "../../learner/surroundings.ts";
import {
  assignmentState,
  classLessonArticle,
  inClassOrder,
  inStudentOrder,
  teacherStudent,
  type AssignmentState,
  type ClassLessonArticle,
  type TeacherStudent,
} from "../../rules/people/classes.ts";
import { shownName } from "../../rules/people/profiles.ts";
import { list } from "../../rules/records/kinds.ts";

const students = list(teacherStudent);

export const LESSON_FILTERS = ["all", "active", "inactive", "closed"] as const satisfies readonly (
  | "all"
  | AssignmentState
)[];
export type LessonFilter = (typeof LESSON_FILTERS)[number];

/** The lessons of a class, and its students with what they did lately. */
export class Classroom extends FollowedRecords<ClassLessonArticle> {
  readonly id: string;
  students: Known<readonly TeacherStudent[]> = undefined;
  /** How often the figures came. What is asked of one student only is asked again with them. */
  loads = 0;
  readonly #clock: Clock;
  #isWanted = false;
  #isLoading = false;

  constructor(surroundings: Surroundings, clock: Clock, id: string) {
    super(surroundings, {
      name: "ClassLessonArticle",
      query: QUERIES.lessonsOfClass(surroundings.uid, id),
      read: (data, report) => classLessonArticle.fromCloud(data, report),
      keyOf: ({ textId }) => textId,
    });
    this.id = id;
    this.#clock = clock;
    makeObservable(this, {
      students: observableRef,
      loads: observable,
      lessons: computed,
    });
    void this.#remember();
  }

  get lessons(): Known<readonly ClassLessonArticle[]> {
    return this.all && inClassOrder(this.all.values(), this.#clock.now);
  }

  lessonsIn(state: LessonFilter): Known<readonly ClassLessonArticle[]> {
    return this.lessons?.filter(
      (lesson) => state === "all" || assignmentState(lesson, this.#clock.now) === state,
    );
  }

  /** Those who share a name are told apart by their addresses, of which the beginning mostly does. */
  nameOf({ userId, name: given, email }: TeacherStudent): string {
    const name = shownName({ name: given });
    const namesakes = this.students?.filter((one) => one.userId !== userId && shownName(one) === name);
    if (!namesakes?.length || email === "") return name;
    const beginning = email.slice(0, email.indexOf("@"));
    const isEnough = !namesakes.some((one) => one.email.startsWith(`${beginning}@`));
    // An address that isn't confirmed goes on behind a comma.
    return `${name} (${isEnough ? email.replace(/@[^,]*/, "") : email})`;
  }

  /** Anyone who asks while figures are on their way gets newer ones right after them. */
  async load() {
    this.#isWanted = true;
    if (this.#isLoading) return;
    this.#isLoading = true;
    while (this.#isWanted) {
      this.#isWanted = false;
      await this.#load();
    }
    this.#isLoading = false;
  }

  async assign(lesson: Omit<Argument<"assignLesson">, "classId">) {
    return untilAnswered(this.surroundings.cloud.act("assignLesson", { classId: this.id, ...lesson }));
  }

  async removeLesson(textId: string) {
    await untilAnswered(this.surroundings.cloud.act("removeLesson", { classId: this.id, textId }));
  }

  async removeStudent(studentId: string) {
    const { cloud, uid: teacherId } = this.surroundings;
    await untilAnswered(cloud.act("removeStudent", { classId: this.id, teacherId, studentId }));
    this.#show((this.students ?? []).filter(({ userId }) => userId !== studentId));
  }

  async delete() {
    await untilAnswered(this.surroundings.cloud.act("deleteClass", { classId: this.id }));
    await this.surroundings.area("classes").delete([this.id]).catch(this.#report);
  }

  /** Names stand as soon as they are known; then all are asked for at once, and a failure costs only its own. */
  async #load() {
    const { cloud } = this.surroundings;
    try {
      const members = await cloud.call("studentsOfClass", { classId: this.id });
      const named = members.map((student) => ({ ...(this.#student(student.userId) ?? UNKNOWN), ...student }));
      this.#show(named);
      const figures = await Promise.all(named.map((student) => this.#withFigures(student)));
      // Somebody may have been removed meanwhile.
      const complete = figures.filter(({ userId }) => this.#student(userId));
      this.#show(complete);
      runInAction(() => this.loads++);
      await this.surroundings.area("classes").put([[this.id, students.write(complete, "phone")]]);
    } catch (error) {
      this.#report(error);
    }
  }

  #student = (uid: string) => this.students?.find(({ userId }) => userId === uid);

  #show(members: readonly TeacherStudent[]) {
    runInAction(() => (this.students = inStudentOrder(members)));
  }

  /** As they were last seen, until the server answers. */
  async #remember() {
    const kept = await this.surroundings.area("classes").get(this.id);
    const remembered = students.read(kept, "phone", this.#report);
    if (remembered && !this.students) this.#show(remembered);
  }

  async #withFigures(student: TeacherStudent): Promise<TeacherStudent> {
    const { cloud } = this.surroundings;
    const asked = { studentId: student.userId };
    try {
      const [days, completions] = await Promise.all([
        cloud.call("daysOfStudent", asked),
        cloud.call("completionsOfStudent", asked),
      ]);
      return {
        ...student,
        wordsStudied: days.wordsStudiedProgress,
        wordsLeveled: days.wordsLeveledProgress,
        completed: Object.fromEntries(completions.map((one) => [one.textId, one.completedDate])),
        hasFigures: true,
      };
    } catch (error) {
      this.#report(error);
      return student;
    }
  }

  #report = (error: unknown) => {
    if (!isCloudError(error, "unavailable")) this.surroundings.reportError("students", error);
  };
}

const UNKNOWN = teacherStudent.fromCloud({ userId: "" })!;
