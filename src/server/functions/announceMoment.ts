import type { CloudFunction } from "../functionContext.ts";

export const announceMoment: CloudFunction<"announceMoment"> = async (kind, context) => {
  const { person, reminders, notices } = context;
  if (!kind.startsWith("test_")) await reminders.hear(person.uid, kind);
  else if (person.role !== "user") {
    const name = kind.slice(5);
    const notice = reminders.exampleOf(person.uid, name) ?? {
      title: name,
      body: "This is a test.",
      address: "/",
    };
    await notices.notify(person.uid, notice, [true, true]);
  }
  return null;
};
