import { CloudError } from "../../cloud/errors.ts";
import { hasHan } from "../../rules/chinese/chineseText.ts";
import { limitsFor, typedLengths, wrongLength } from "../../rules/texts/articleLengths.ts";
import { privateText } from "../../rules/texts/texts.ts";
import { leftFor, takeToken } from "../articles/articleTokens.ts";
import type { CloudFunction } from "../functionContext.ts";

/** The rest of the document follows a moment later, when its words are known. */
export const createArticle: CloudFunction<"createArticle"> = async (article, context) => {
  const { person, documents, now } = context;
  const { id, title, text, category, date, isDialogue } = article;
  if (person.guest) throw new CloudError("permission-denied");
  if (wrongLength(typedLengths(title, text), limitsFor(person.role)) || !hasHan(text))
    throw new CloudError("invalid-argument");

  const path = privateText.at(id);
  const earlier = documents.read(path);
  if (earlier?.creator === person.uid) return leftFor(context);
  if (earlier) throw new CloudError("already-exists");
  const token = takeToken(context);
  const data = {
    stable: false,
    title,
    text,
    features: "1",
    category,
    date: date.replaceAll("-", ""),
    creator: person.uid,
    active: true,
    is_dialogue: isDialogue,
    to_language: "en",
    language: "cn",
    creation_date: now(),
    updated: now(),
  };
  await documents.put({ do: "set", path, data }, ...token.write);
  return token.left;
};
