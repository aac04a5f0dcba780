import { idIn, ownClass } from "../people/classes.ts";
import type { CloudFunction } from "../functionContext.ts";

export const removeLesson: CloudFunction<"removeLesson"> = async (argument, context) => {
  const path = `${ownClass(argument, context).path}/lessons/${idIn(argument, "textId")}`;
  await context.documents.put({ do: "delete", path });
  return null;
};
