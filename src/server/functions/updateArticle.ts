import { sameValue } from "../../cloud/apply.ts";
import type { Data } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import { userSettings } from "../../rules/people/settings.ts";
import { mayEditText } from "../../rules/records/codes.ts";
import { limitsFor } from "../../rules/texts/articleLengths.ts";
import { categoryPicture } from "../../rules/texts/categories.ts";
import { typeOfTextId } from "../../rules/texts/textProgress.ts";
import { lessonText, privateText } from "../../rules/texts/texts.ts";
import { leftFor, takeToken } from "../articles/articleTokens.ts";
import { isPast } from "../articles/finishing.ts";
import type { CloudFunction, FunctionContext } from "../functionContext.ts";

/** Where the text lies that this person may edit; refuses all others, and texts that were deleted meanwhile. */
export function editedText({ person, documents }: FunctionContext, id: string) {
  const isLesson = typeOfTextId(id) === "lesson";
  const path = (isLesson ? lessonText : privateText).at(id);
  const document = documents.read(path);
  if (!document || document.active === false) throw new CloudError("not-found");
  const isOwn = document.creator === person.uid;
  if (!mayEditText(person.role, { isLesson, isOwn })) throw new CloudError("permission-denied");
  return { isLesson, path, document };
}

export const updateArticle: CloudFunction<"updateArticle"> = async (edited, context) => {
  const { person, documents, workshop, now } = context;
  const { isLesson, path, document } = editedText(context, edited.id);
  const { date, category, hskLevel, isDialogue } = edited;
  const limits = limitsFor(isLesson ? "admin" : person.role);
  const readsTraditional = userSettings.in(documents, person.uid).charSelection === "traditional";
  const joined = await workshop.join({ document, edited, limits, readsTraditional });
  // Somebody else has saved meanwhile.
  if (!sameValue(documents.read(path) ?? undefined, document)) return updateArticle(edited, context);
  if (joined.refused) throw new CloudError(joined.refused);

  const token = edited.sections ? takeToken(context) : { left: leftFor(context), write: [] };
  // Somebody else's changes may still wait for their words.
  const isAgain = edited.sections !== undefined || document.stable === false;
  const isOut = !isLesson || isPast(date ?? document.date, now());
  const data: Data = {
    ...joined.fields,
    ...(date && { date: isLesson ? date : date.replaceAll("-", "") }),
    ...(category && { category, image_id: categoryPicture(category) }),
    ...(hskLevel && { hsk: hskLevel }),
    ...(isDialogue !== undefined && { is_dialogue: isDialogue }),
    updater: person.uid,
    active: true,
    stable: !isAgain,
    to_language: typeof document.to_language === "string" ? document.to_language : "en",
    ...(isAgain && {
      section_states: joined.changes,
      level_follows: !hskLevel && (joined.levelFollows || document.level_follows === true),
    }),
    ...(isOut && { updated: now() }),
    ...(isLesson && { updated_admin: now() }),
  };
  await documents.put({ do: "update", path, data }, ...token.write);
  return token.left;
};
