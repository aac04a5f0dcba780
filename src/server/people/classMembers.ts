import { randomBytes } from "node:crypto";
import { lastSegment, type NewWrite } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import {
  classLessonArticle,
  hasBegun,
  lessonFromText,
  teacherClass,
  type ClassLessonArticle,
  type LessonDates,
  invitation,
} from "../../rules/people/classes.ts";
import { learningTextFromDocument, privateText } from "../../rules/texts/texts.ts";
import { ownTeacher } from "../collections/serverDocuments.ts";
import type { Documents } from "../documents/index.ts";
import type { FunctionContext } from "../functionContext.ts";
import { eachAlone } from "../limits/index.ts";
import type { Person } from "../person.ts";
import type { Telling } from "./familyMembers.ts";
import { idsIn } from "./ids.ts";

/** For the languages that they speak and learn. */
const ENROLLED = ["enrolled_classes", "en-zh"];

export function findClass(documents: Documents, teacher: string, id: string) {
  const path = teacherClass.at(teacher, id);
  const data = documents.read(path);
  return data ? { path, id, teacher, ...teacherClass.fromCloud(data) } : undefined;
}
type FoundClass = NonNullable<ReturnType<typeof findClass>>;

function lessonsOf(documents: Documents, { teacher, id }: FoundClass): ClassLessonArticle[] {
  const lessons = documents.find({ collection: classLessonArticle.collection(teacher, id) });
  return lessons.flatMap(({ data }) => classLessonArticle.fromCloud(data) ?? []);
}

/** Asked each time: who no longer teaches keeps the classes, and learns nothing more of anybody in them. */
export const isTeacher = (somebody: Pick<Person, "role"> | null) =>
  somebody?.role === "teacher" || somebody?.role === "admin";

/** This class, if the person who asks teaches it. */
export function ownClass(id: string, { person, documents }: FunctionContext): FoundClass {
  const classroom = isTeacher(person) && findClass(documents, person.uid, id);
  if (!classroom) throw new CloudError("permission-denied");
  return classroom;
}

const classesWithStudent = (documents: Documents, teacher: string, student: string): FoundClass[] => {
  const noted = documents.read(ownTeacher.at(student, teacher))?.[ENROLLED[0]!];
  return idsIn(noted, ENROLLED[1]!).flatMap((id) => findClass(documents, teacher, id) ?? []);
};

/** The classes in which the person who asks has this student; refuses when there are none. */
export function mustTeach(student: string, { person, documents }: FunctionContext): readonly FoundClass[] {
  const classes = isTeacher(person) ? classesWithStudent(documents, person.uid, student) : [];
  if (classes.length === 0) throw new CloudError("permission-denied");
  return classes;
}

/** The lessons that the person who asks gave to this student. */
export function textsGivenTo(student: string, context: FunctionContext): readonly string[] {
  const lessons = mustTeach(student, context).flatMap((classroom) => lessonsOf(context.documents, classroom));
  return [...new Set(lessons.map(({ textId }) => textId))];
}

const longLink = (teacher: string, id: string, name: string) =>
  `/teaching/?id=${encodeURIComponent(teacher)}&classId=${encodeURIComponent(id)}&className=${encodeURIComponent(name)}`;

/** A new link for students. Nobody can guess its key. */
export function invite(teacherId: string, classId: string, name: string) {
  const link = randomBytes(12).toString("hex");
  const data = invitation.toCloud({ teacherId, classId, longLink: longLink(teacherId, classId, name) });
  return { link, write: { do: "set", path: invitation.at(link), data } satisfies NewWrite };
}

const invitationsTo = (documents: Documents, { teacher, id }: FoundClass) =>
  documents
    .find({
      collection: invitation.collection(),
      where: [[invitation.nameOf("teacherId"), "==", teacher]],
    })
    .filter(({ data }) => invitation.fromCloud(data)?.classId === id)
    .map(({ path }) => path);

export const enter = ({ path, id, teacher }: FoundClass, student: string): NewWrite[] => [
  {
    do: "update",
    path,
    changes: [
      teacherClass.change("students", "union", [student]),
      teacherClass.change("removed", "remove", [student]),
    ],
  },
  { do: "merge", path: ownTeacher.at(student, teacher), changes: [[ENROLLED, "union", [id]]] },
];

const forgetNote = ({ id, teacher }: FoundClass, student: string): NewWrite => ({
  do: "merge",
  path: ownTeacher.at(student, teacher),
  changes: [[ENROLLED, "remove", [id]]],
});

const leave = (left: FoundClass, student: string): NewWrite[] => [
  {
    do: "update",
    path: left.path,
    changes: [
      teacherClass.change("students", "remove", [student]),
      teacherClass.change("removed", "remove", [student]),
    ],
  },
  forgetNote(left, student),
];

/** Out of the class, until the teacher sends the new link. */
export function turnAway(from: FoundClass, student: string): NewWrite[] {
  const { link, write } = invite(from.teacher, from.id, from.name);
  const changes = [
    teacherClass.change("removed", "union", [student]),
    teacherClass.change("link", "set", link),
  ];
  return [...leave(from, student), { do: "update", path: from.path, changes }, write];
}

/** With its lessons, its link and what its students noted of it. */
export const endClass = (documents: Documents, classroom: FoundClass): NewWrite[] => [
  ...[
    classroom.path,
    ...documents.pathsFrom(`${classroom.path}/`),
    ...invitationsTo(documents, classroom),
  ].map((path) => ({ do: "delete", path }) as const),
  ...classroom.students.map((student) => forgetNote(classroom, student)),
];

/** Short: with the name of the class all of it fits the notice on the screen. */
const LEARNT = "All you learned stays.";

/** Not to the list of lessons: who looks at that would read nothing, and only see them vanish. */
const ADDRESS = "/";

export const noticeOfEnd = ({ name }: FoundClass) => ({
  title: name,
  body: `This class has ended, and its lessons with it. ${LEARNT}`,
  address: ADDRESS,
});

export const noticeOfRemoval = ({ name }: FoundClass) => ({
  title: name,
  body: `You are no longer in this class, and its lessons are gone. ${LEARNT}`,
  address: ADDRESS,
});

/** Classes end with the account of whoever teaches them. */
export function tellEndOfClasses({ documents, notices }: Telling, teacher: string) {
  for (const path of documents.findPaths({ collection: teacherClass.collection(teacher) })) {
    const ended = findClass(documents, teacher, lastSegment(path))!;
    for (const student of ended.students) notices.notifySoon(student, noticeOfEnd(ended), [true, false]);
  }
}

/** Before a person's documents are erased: takes them out of the classes of others, and others out of theirs. */
export async function leaveAllClasses(documents: Documents, uid: string) {
  const taught = documents.find({ collection: teacherClass.collection(uid) });
  const students = taught.flatMap(({ data }) => {
    const { students, removed } = teacherClass.fromCloud(data);
    return [...students, ...removed];
  });
  await documents.erase([...new Set(students)].map((student) => ownTeacher.at(student, uid)));
  const teachers = documents.pathsFrom(ownTeacher.at(uid, "")).map(lastSegment);
  const left = teachers
    .flatMap((teacher) =>
      documents
        .findPaths({ collection: teacherClass.collection(teacher) })
        .map((path) => findClass(documents, teacher, lastSegment(path))!),
    )
    .filter(({ students, removed }) => [...students, ...removed].includes(uid));
  await documents.put(...left.flatMap((classroom) => leave(classroom, uid)));
}

/**
 * The dates by which each student has a text as homework: another class that gets it later makes it no newer for them.
 * Who has it in two classes goes by the one that began last.
 */
export function datesByStudent(documents: Documents, teacher: string, textId: string) {
  const dates = new Map<string, LessonDates>();
  for (const { path, data } of documents.find({ collection: teacherClass.collection(teacher) })) {
    const stored = documents.read(classLessonArticle.at(teacher, lastSegment(path), textId));
    const lesson = stored && classLessonArticle.fromCloud(stored);
    if (!lesson || !hasBegun(lesson, documents.now)) continue;
    for (const student of teacherClass.fromCloud(data).students) {
      if (lesson.startingDate >= (dates.get(student)?.startingDate ?? 0)) dates.set(student, lesson);
    }
  }
  return dates;
}

/**
 * Lets the students of all classes that have an article read it from its first day on, and carries its title and
 * level into these classes. "students", "next_start", "begun" and "in_class" of the article are only written here: whom the
 * author named stands in "users" and stays as it is.
 */
export function shareWithClasses(documents: Documents, textId: string) {
  const path = privateText.at(textId);
  const data = documents.read(path);
  if (typeof data?.creator !== "string") return;
  const { creator, students: before = [], next_start: planned = null, in_class: wasGiven = false } = data;
  const lastStart = data.begun ?? null;
  const article = learningTextFromDocument(textId, "private", data);
  const students = new Set<string>();
  const starts: number[] = [];
  let latestStart: number | null = null;
  let isGiven = false;
  const writes: NewWrite[] = [];
  for (const classroom of documents.find({ collection: teacherClass.collection(creator) })) {
    const lessonPath = classLessonArticle.at(creator, lastSegment(classroom.path), textId);
    const lessonData = documents.read(lessonPath);
    const lesson = lessonData && classLessonArticle.fromCloud(lessonData);
    if (!lesson) continue;
    if (data.active === false) {
      writes.push({ do: "delete", path: lessonPath });
      continue;
    }
    isGiven = true;
    if (article) {
      const changes = classLessonArticle.changes(lesson, lessonFromText(article, lesson));
      if (Object.keys(changes).length > 0) writes.push({ do: "update", path: lessonPath, data: changes });
    }
    if (!hasBegun(lesson, documents.now)) starts.push(lesson.startingDate);
    else {
      latestStart = Math.max(lesson.startingDate, latestStart ?? 0);
      for (const student of teacherClass.fromCloud(classroom.data).students) students.add(student);
    }
  }
  const next = starts.length > 0 ? Math.min(...starts) : null;
  const isSame =
    next === planned &&
    latestStart === lastStart &&
    isGiven === wasGiven &&
    JSON.stringify([...students]) === JSON.stringify(before);
  if (!isSame)
    writes.push({
      do: "update",
      path,
      data: { students: [...students], next_start: next, begun: latestStart, in_class: isGiven },
    });
  void documents.put(...writes);
}

/** Articles whose first day in some class has come. */
export const startDueLessons = (documents: Documents) =>
  eachAlone(
    documents.findPaths({
      collection: privateText.collection(),
      where: [["next_start", "<=", documents.now]],
    }),
    (path) => shareWithClasses(documents, lastSegment(path)),
  );
