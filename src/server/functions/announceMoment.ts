import type { CloudFunction } from "../functionContext.ts";

export const announceMoment: CloudFunction<"announceMoment"> = async (kind, context) => {
  const { person, reminders, notices } = context;
  if (!kind.startsWith("test_")) await reminders.hear(person.uid, kind);
  else if (person.role !== "user") {
    await notices.notify(person.uid, { title: kind.slice(5), body: "This is a test.", address: "/" }, [
      true,
      true,
    ]);
  }
  return null;
};
