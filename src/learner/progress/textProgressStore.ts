import { computed, makeObservable, observableRef, runInAction } from "mobx";
import type { NewWrite } from "../../cloud/documents.ts";
import { QUERIES } from "../../cloud/queries.ts";
import { favoriteTexts } from "../../rules/texts/textListEntry.ts";
import {
  completedLessons,
  newTextProgress,
  type TextProgress,
  textProgress,
  typeOfTextId,
} from "../../rules/texts/textProgress.ts";
import type { Delivery } from "../cloud/cloud.ts";
import { FollowedRecords } from "../followedRecords.ts";
import type { Known } from "../knowledge.ts";
import type { Surroundings } from "../surroundings.ts";

/** What names a text; a `LearningText` and a `TextProgress` both do. */
export type NamedText = Pick<TextProgress, "textId" | "hskLevel" | "learningTextType">;

/** What every document says. */
const basicsOf = ({ textId, hskLevel, learningTextType, nextTraining, learningStart }: TextProgress) => ({
  textId,
  hskLevel,
  learningTextType,
  nextTraining,
  learningStart,
});

/** How far the learner got with each text: `textProgress.records.get(textId)`. */
export class TextProgressStore extends FollowedRecords<TextProgress> {
  /** Lessons in the learner's list of favourites; null when there never was one. */
  favoriteLessons: Known<ReadonlySet<string> | null> = undefined;

  readonly #favoritesPath: string;
  readonly #unfollow: () => void;

  constructor(surroundings: Surroundings) {
    super(surroundings, {
      name: "TextProgress",
      query: QUERIES.ownTexts(surroundings.uid),
      read: (data, report) => textProgress.fromCloud(data, report),
      keyOf: ({ textId }) => textId,
    });
    this.#favoritesPath = favoriteTexts.at(surroundings.uid);
    makeObservable(this, { favoriteLessons: observableRef, favorites: computed, completedLessons: computed });
    this.#unfollow = surroundings.cloud.follow(this.#favoritesPath, {
      changed: ({ data }) => {
        runInAction(() => (this.favoriteLessons = data && new Set(favoriteTexts.fromCloud(data).ids)));
      },
    });
  }

  /** Ids of all favourite texts. */
  get favorites(): Known<ReadonlySet<string>> {
    if (!this.all || this.favoriteLessons === undefined) return undefined;
    const marked = [...this.all.values()]
      .filter(
        ({ favorite, learningTextType }) =>
          favorite && (learningTextType !== "lesson" || !this.favoriteLessons),
      )
      .map(({ textId }) => textId);
    return new Set([...(this.favoriteLessons ?? []), ...marked]);
  }

  /** How many lessons are completed, by HSK level. */
  get completedLessons(): Known<ReadonlyMap<number, number>> {
    return this.all && completedLessons(this.all.values());
  }

  /** How far the learner got with a text, 0 to 1. */
  completionOf(textId: string): Known<number> {
    return this.records.get(textId)?.completion ?? (this.all && 0);
  }

  /** `texts.change(text, { read: true })`. What is not named stays as it is, here and on other phones. */
  change(text: NamedText, changes: Partial<TextProgress>): Delivery {
    return this.surroundings.cloud.write(...this.#write(text, changes));
  }

  /** A favourite lesson also stands in a list of its own. */
  setFavorite(text: NamedText, favorite: boolean): Delivery {
    const { cloud, now } = this.surroundings;
    // The day of the first mark stays, also when the heart is taken back and given again.
    const writes = this.#write(text, { favorite }, favorite ? { favoriteDate: now() } : {});
    if (text.learningTextType === "lesson") {
      // A list that was never made starts with the lessons marked so far.
      const marked = (this.favoriteLessons === null && this.favorites) || [];
      const others = [...marked].filter((id) => typeOfTextId(id) === "lesson");
      const changes = [
        favoriteTexts.change("ids", "union", favorite ? [...others, text.textId] : others),
        ...(favorite ? [] : [favoriteTexts.change("ids", "remove", [text.textId])]),
      ];
      writes.push({ do: "merge", path: this.#favoritesPath, changes });
    }
    return cloud.write(...writes);
  }

  /** Texts of a level that were begun and perhaps finished. */
  startedOfLevel(level: number): Known<TextProgress[]> {
    return (
      this.all && [...this.all.values()].filter((text) => text.hskLevel === level && text.completion > 0)
    );
  }

  override close() {
    this.#unfollow();
    super.close();
  }

  #write(text: NamedText, changes: Partial<TextProgress>, ifNone: Partial<TextProgress> = {}): NewWrite[] {
    const { uid, now } = this.surroundings;
    const { textId } = text;
    const existing = this.records.get(textId);
    const before = existing ?? newTextProgress(text, now());
    const after = { ...before, ...changes };
    const { words: _, ...fields } = textProgress.changes(before, after);
    // Words only join: two phones can take up different words of one text.
    const words = changes.words ? [textProgress.change("words", "union", changes.words)] : [];
    const filled = textProgress.part({ ...(!existing && basicsOf(after)), ...ifNone });
    return this.writes(textProgress.at(uid, textId), fields, words, filled);
  }
}
