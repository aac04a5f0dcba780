import { inTraditional, type Dictionary } from "../../rules/dictionary/index.ts";
import { shownName, userProfile } from "../../rules/people/profiles.ts";
import { userSettings } from "../../rules/people/settings.ts";
import { entryOfText } from "../../rules/texts/textListEntry.ts";
import { learningTextFromDocument, privateText } from "../../rules/texts/texts.ts";
import { toldReaders } from "../collections/serverDocuments.ts";
import { eachAlone } from "../limits/index.ts";
import type { Notices } from "../notices/index.ts";
import { idsIn } from "../people/ids.ts";
import type { Reaction } from "../reactions/reactions.ts";

/** Anyone who may read a text of somebody else hears of it once, as soon as it can be read. */
export const tellingReaders = (
  notices: Pick<Notices, "notifyOf">,
  dictionary: () => Pick<Dictionary, "formOf">,
): Reaction => ({
  name: "tell-readers",
  follows: [privateText],
  async react(documents, { text: id = "" }, path) {
    const data = documents.read(path);
    const text = learningTextFromDocument(id, "shared", data);
    if (!text) return;
    const note = toldReaders.at(id);
    const toldUids = idsIn(documents.read(note), "readers");
    const isThere = (uid: string) => documents.readFields(userProfile.at(uid), ["user_id"]) !== null;
    const added = text.users.filter((uid) => uid !== text.creator && !toldUids.includes(uid));
    if (added.length === 0) return;
    const author = userProfile.in(documents, text.creator);
    const { englishTitle, titleWords: words, traditionalTitle } = entryOfText(text);
    const formOf = (word: string, pinyin: string) => dictionary().formOf(word, pinyin);
    const traditional = () =>
      traditionalTitle ??
      words.map((word, index) => inTraditional(formOf, word, "", { words, index })).join("");
    await eachAlone(added, (uid) => {
      // The text may be gone meanwhile, and its note with it.
      if (!isThere(uid) || !documents.read(path)) return;
      // Without a translation the title is Chinese.
      const isTraditional =
        /\p{Script=Han}/u.test(englishTitle) &&
        userSettings.in(documents, uid).charSelection === "traditional";
      const title = isTraditional ? traditional() : englishTitle;
      // In one go with the notice: both are saved, or neither.
      void documents.put({ do: "merge", path: note, changes: [[["readers"], "union", [uid]]] });
      notices.notifyOf(text.creator, uid, {
        title: "New article",
        body: `${shownName(author)} shares "${title}" with you`,
        address: `/read/${id}?from=friend`,
      });
    });
  },
});
