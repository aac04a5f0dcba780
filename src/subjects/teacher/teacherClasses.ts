import { lastSegment } from "../../cloud/documents.ts";
import { QUERIES } from "../../cloud/queries.ts";
import { untilAnswered } from "../../journeys/untilAnswered.ts";
import type { Clock } from "../../learner/clock.ts";
import { FollowedRecords } from "../../learner/followedRecords.ts";
import type { Known } from "../../learner/knowledge.ts";
import type { Learner } from "../../learner/learner.ts";
import { teacherClass, type TeacherClass } from "../../rules/people/classes.ts";
import { Classroom } from "./classroom.ts";

interface KnownClass extends TeacherClass {
  readonly id: string;
}

/** The classes of a teacher. All changes are made by the server: a failed one rejects and changes nothing. */
class TeacherClasses extends FollowedRecords<KnownClass> {
  readonly #clock: Clock;
  readonly #open = new Map<string, Classroom>();

  constructor({ surroundings, clock }: Learner) {
    super(surroundings, {
      name: "TeacherClass",
      query: QUERIES.ownClasses(surroundings.uid),
      read: (data, report, path) => ({ id: lastSegment(path), ...teacherClass.fromCloud(data, report) }),
      keyOf: ({ id }) => id,
    });
    this.#clock = clock;
  }

  /** In the order in which they were made. */
  get inOrder(): Known<readonly KnownClass[]> {
    return this.all && [...this.all.values()].toSorted((one, other) => one.created - other.created);
  }

  /** With its lessons and students. */
  of(id: string): Classroom {
    const classroom = this.#open.get(id) ?? new Classroom(this.surroundings, this.#clock, id);
    this.#open.set(id, classroom);
    return classroom;
  }

  /** Under an id that the page has made up: a second try opens no second class. */
  async add(classId: string, name: string) {
    await untilAnswered(this.surroundings.cloud.act("openClass", { classId, name }));
  }

  override close() {
    for (const classroom of this.#open.values()) classroom.close();
    super.close();
  }
}

export const teacherClasses = (learner: Learner) => new TeacherClasses(learner);
