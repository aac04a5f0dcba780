import type { CloudFunction } from "../functionContext.ts";
import { ownClass } from "../people/classMembers.ts";

export const removeLesson: CloudFunction<"removeLesson"> = async ({ classId, textId }, context) => {
  const path = `${ownClass(classId, context).path}/lessons/${textId}`;
  await context.documents.put({ do: "delete", path });
  return null;
};
