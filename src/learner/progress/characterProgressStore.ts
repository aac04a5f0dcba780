import { QUERIES } from "../../cloud/queries.ts";
import {
  type CharacterProgress,
  characterProgress,
  characterProgressFromDocument,
  nextWriting,
} from "../../rules/words/characterProgress.ts";
import type { Delivery } from "../cloud/cloud.ts";
import { FollowedRecords } from "../followedRecords.ts";
import type { Learner } from "../learner.ts";
import type { Surroundings } from "../surroundings.ts";

/** How well the learner writes each character: `learner.use(characterProgressStore)`. */
class CharacterProgressStore extends FollowedRecords<CharacterProgress> {
  constructor(surroundings: Surroundings) {
    super(surroundings, {
      name: "CharacterProgress",
      query: QUERIES.ownCharacters(surroundings.uid),
      read: (data, report) => characterProgressFromDocument(data, surroundings.now(), report),
      keyOf: ({ character }) => character,
    });
  }

  /** The learner wrote the character of a word. */
  written(character: string, word: string, isCorrect: boolean): Delivery {
    const { cloud, uid, now } = this.surroundings;
    const nextTraining = nextWriting(now(), isCorrect);
    const fields = characterProgress.part({ character, review: true, nextTraining });
    const counted = [
      // Counted up, so that the answers of two phones add up.
      characterProgress.change(isCorrect ? "timesCorrect" : "timesIncorrect", "inc", 1),
      characterProgress.change("inWords", "union", [word]),
    ];
    // Whoever began on another phone began then.
    const firstFields = characterProgress.part({ character, learningStart: now() });
    return cloud.write(...this.writes(characterProgress.at(uid, character), fields, counted, firstFields));
  }
}

export const characterProgressStore = ({ surroundings }: Learner) => new CharacterProgressStore(surroundings);
