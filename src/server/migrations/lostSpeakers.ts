import { type Data, isData, list, tellLog } from "../../rules/records/kinds.ts";
import { LINE_CHANGES } from "../../rules/texts/lineChanges.ts";
import { type DialogueLine, dialogueLine, lessonText } from "../../rules/texts/texts.ts";
import type { Seed } from "../documents/index.ts";
import type { Reaction } from "../reactions/reactions.ts";

const isEmpty = (map: unknown) => !isData(map) || Object.keys(map).length === 0;

const linesOf = ({ sentences }: Data) => list(dialogueLine).read(sentences, "cloud", tellLog) ?? [];

/**
 * Servers before 1 January 2027 took the speakers from a lesson when somebody corrected it: 小雨：喂！ stood in its line,
 * and the words were parted anew. Both come back as the lesson had them, and what was corrected stays.
 */
export const lostSpeakers = (lessons: Pick<Seed, "documents">): Reaction => ({
  name: "lost-speakers",
  follows: [lessonText],
  async react(documents, _, path) {
    const lesson = documents.read(path);
    if (lesson?.is_dialogue !== false || lesson.stable === false || !isEmpty(lesson.speakers)) return;
    const planted = [...lessons.documents()].find((one) => one.path === path)?.data;
    if (!planted?.speakers) return;
    const before = new Map(linesOf(planted).map((line) => [line.id, line]));
    const sentences = linesOf(lesson).map((line) => dialogueLine.toCloud(parted(line, before.get(line.id))));
    const section_states = sentences.map(() => LINE_CHANGES.indexOf("noChanges"));
    const data = { speakers: planted.speakers, is_dialogue: true, stable: false, sentences, section_states };
    await documents.put({ do: "update", path, data });
  },
});

/** With blanks between the words, as authors part them. */
function parted(line: DialogueLine, before: DialogueLine | undefined): DialogueLine {
  const chinese = line.tSimplified.join("");
  const [name] = /^[^：]+：/.exec(chinese) ?? [];
  if (!name || !before || chinese !== name + before.tSimplified.join("")) return line;
  return { ...line, typed: name + before.tSimplified.join(" ") };
}
