import { TRAINING_SKILLS, type TrainingSkill } from "../rules/records/codes.ts";
import type { Parameters } from "./pages.ts";

/** What a training practises. With nothing said it picks what is due. */
export interface TrainingRequest {
  readonly words?: readonly string[];
  /** The words are from the learner's own list: those that have waited longest come first. */
  readonly own?: boolean;
  /** The text whose words are practised. */
  readonly textId?: string;
  /** Only exercises of these skills. */
  readonly skills?: readonly TrainingSkill[];
  readonly includePinyin?: boolean;
  /** Cards to turn, whatever exercises are switched off. */
  readonly flashCards?: boolean;
}

/** A session practises six words; the others are in reserve for those that no exercise fits. */
const MOST_WORDS = 40;

/** For the address of the training: it survives a reload. */
export const trainingParameters = ({
  words,
  own = false,
  textId,
  skills,
  includePinyin = true,
  flashCards = false,
}: TrainingRequest): Parameters => ({
  ...(words && { words: words.slice(0, MOST_WORDS).join() }),
  ...(own && { own: "yes" }),
  ...(textId !== undefined && { text: textId }),
  ...(skills && { skills: skills.join() }),
  ...(!includePinyin && { pinyin: "no" }),
  ...(flashCards && { cards: "yes" }),
});

export const trainingFromParameters = ({
  words,
  own,
  text,
  skills,
  pinyin,
  cards,
}: Parameters): TrainingRequest => ({
  ...(words !== undefined && { words: words.split(",") }),
  own: own === "yes",
  ...(text !== undefined && { textId: text }),
  ...(skills !== undefined && {
    skills: TRAINING_SKILLS.filter((skill) => skills.split(",").includes(skill)),
  }),
  includePinyin: pinyin !== "no",
  flashCards: cards === "yes",
});
