import { isData } from "../../rules/records/kinds.ts";
import { LINE_CHANGES } from "../../rules/texts/lineChanges.ts";
import { lessonText } from "../../rules/texts/texts.ts";
import type { Seed } from "../documents/index.ts";
import type { Reaction } from "../reactions/reactions.ts";

const isEmpty = (map: unknown) => !isData(map) || Object.keys(map).length === 0;

/**
 * Servers of an older version took the speakers from a lesson when somebody corrected it: 小雨：喂！ stood in its line.
 * They come back as the lesson had them, and what was corrected stays.
 */
export const lostSpeakers = (lessons: Pick<Seed, "documents">): Reaction => ({
  name: "lost-speakers",
  follows: [lessonText],
  async react(documents, _, path) {
    const lesson = documents.read(path);
    if (lesson?.is_dialogue !== false || lesson.stable === false || !isEmpty(lesson.speakers)) return;
    const speakers = [...lessons.documents()].find((one) => one.path === path)?.data.speakers;
    if (!speakers || !Array.isArray(lesson.sentences)) return;
    const section_states = lesson.sentences.map(() => LINE_CHANGES.indexOf("noChanges"));
    const data = { speakers, is_dialogue: true, stable: false, section_states };
    await documents.put({ do: "update", path, data });
  },
});
