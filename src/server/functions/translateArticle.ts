import { sameValue } from "../../cloud/apply.ts";
import { CloudError } from "../../cloud/errors.ts";
import { limitsFor } from "../../rules/texts/articleLengths.ts";
import type { CloudFunction } from "../functionContext.ts";
import { editedText } from "./updateArticle.ts";

/** The author's browser translated lines that had only the meanings of their words. What somebody wrote stays. */
export const translateArticle: CloudFunction<"translateArticle"> = async ({ id, translations }, context) => {
  const { person, documents, workshop, now } = context;
  const { path, document } = editedText(context, id);
  // Changed meanwhile: the author's app asks again when it meets the text.
  if (document.stable === false) return null;
  const translated = await workshop.translate({ document, translations, limits: limitsFor(person.role) });
  if (!translated) throw new CloudError("invalid-argument");
  if (!sameValue(documents.read(path) ?? undefined, document)) return null;
  await documents.put({ do: "update", path, data: { ...translated, updated: now() } });
  return null;
};
