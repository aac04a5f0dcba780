import { CloudError } from "../../cloud/errors.ts";
import { articleLimit, TITLE_LIMIT } from "../../content/articleLengths.ts";
import { CATEGORIES, type Category } from "../../content/categories.ts";
import { day, isData } from "../../content/kinds.ts";
import { leftFor, takeToken } from "../articles/tokens.ts";
import type { CloudFunction } from "../functionContext.ts";

/** Chosen by the phone, so that asking twice makes one article. Never like that of a lesson or a course. */
const ID = /^[A-Za-z]{20}$/;

const isTyped = (text: unknown, most: number): text is string =>
  typeof text === "string" && text.trim() !== "" && text.trim().length <= most;

/** The rest of the document follows a moment later, when its words are known. */
export const createArticle: CloudFunction<"createArticle"> = async (argument, context) => {
  const { person, documents, now } = context;
  const { id, title, text, category, date, isDialogue } = isData(argument) ? argument : {};
  if (person.guest) throw new CloudError("permission-denied");
  const isValid =
    typeof id === "string" &&
    ID.test(id) &&
    isTyped(title, TITLE_LIMIT) &&
    isTyped(text, articleLimit(person.role)) &&
    CATEGORIES.includes(category as Category);
  const written = day.read(date, "cloud", () => {});
  if (!isValid || !written) throw new CloudError("invalid-argument");

  const path = `cn_articles_private/${id}`;
  const known = documents.read(path);
  if (known?.creator === person.uid) return leftFor(context);
  if (known) throw new CloudError("already-exists");
  const token = takeToken(context);
  const data = {
    stable: false,
    title: title.trim(),
    text: text.trim(),
    features: "1",
    category: category as Category,
    date: written.replaceAll("-", ""),
    creator: person.uid,
    active: true,
    is_dialogue: isDialogue === true,
    to_language: "en",
    language: "cn",
    creation_date: now(),
    updated: now(),
  };
  await documents.put({ do: "set", path, data }, ...token.write);
  return token.left;
};
