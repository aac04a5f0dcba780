import { makeAutoObservable, observableRef, runInAction } from "mobx";
import type { SaveProgress } from "../../../controls/index.ts";
import { untilAnswered } from "../../../journeys/untilAnswered.ts";
import type { Cloud } from "../../../learner/cloud/cloud.ts";
import type { Surroundings } from "../../../learner/surroundings.ts";
import { list, tellLog } from "../../../rules/records/kinds.ts";
import { pause } from "../../../rules/time.ts";
import {
  type WordComponent,
  wordComponent,
  type WordDetails,
  wordDetails,
} from "../../../rules/words/words.ts";
import { sensesOf } from "../definitions/definition.ts";

/** In milliseconds: so long each state stays at least, so that one can see what happened. */
const LASTS = { loading: 700, saving: 1_000, done: 2_000 };

interface Needs extends Pick<Surroundings, "ask" | "reportError"> {
  details(word: string): Promise<WordDetails | undefined>;
  readonly cloud: Pick<Cloud, "read" | "write">;
}

/** The meanings among which an editor chooses for a character inside a word. */
function meaningsOf(details: WordDetails, pinyin: string): string[] {
  const reading = details.readings[pinyin] ?? Object.values(details.readings)[0];
  const senses = reading ? sensesOf(reading) : [];
  return [...new Set(senses.map(({ english, detail }) => english || detail?.[0] || ""))].filter(Boolean);
}

/** Administrators choose what each character means inside a word. */
export class ComponentsEditor {
  components: readonly WordComponent[];
  editing = false;
  /** For each component; undefined until they are there. */
  candidates: readonly (readonly string[])[] | undefined;
  /** The definition chosen for each component. */
  chosen: readonly string[] = [];
  saving: SaveProgress = "waiting";
  failed = false;

  readonly #word: string;
  readonly #needs: Needs;
  readonly #lasts: typeof LASTS;
  #isLoading = false;

  constructor(word: string, components: readonly WordComponent[], needs: Needs, lasts = LASTS) {
    this.#word = word;
    this.#needs = needs;
    this.#lasts = lasts;
    this.components = components;
    makeAutoObservable(
      this,
      { components: observableRef, candidates: observableRef, chosen: observableRef },
      { autoBind: true },
    );
  }

  get hasChanges() {
    return (
      this.candidates !== undefined &&
      this.components.some(({ definition }, index) => definition !== this.chosen[index])
    );
  }

  toggle() {
    this.editing = !this.editing;
    if (this.candidates) this.#chooseStored();
    else if (this.editing && !this.#isLoading) void this.#load();
  }

  choose(component: number, definition: string) {
    this.chosen = this.chosen.with(component, definition);
  }

  /** The page changes only after the server took it: a failed change leaves everything as it was. */
  async save() {
    if (this.saving !== "waiting" || !this.hasChanges) return;
    this.saving = "thinking";
    this.failed = false;
    const { cloud } = this.#needs;
    const path = wordDetails.at(this.#word);
    const seen = pause(this.#lasts.saving);
    try {
      const stored = (await cloud.read(path))?.[wordDetails.nameOf("components")];
      const newest = list(wordComponent).read(stored, "cloud", tellLog);
      const components = this.components.map((component, index) => {
        const definition = this.chosen[index]!;
        // Somebody else may have chosen for another character meanwhile.
        return definition === component.definition
          ? (newest?.[index] ?? component)
          : { ...component, definition };
      });
      await untilAnswered(
        cloud.write({
          do: "merge",
          path,
          changes: [
            wordDetails.change("components", "set", components),
            wordDetails.change("componentsUpdated", "now"),
            wordDetails.change("isEdited", "set", true),
          ],
        }),
      );
      await seen;
      runInAction(() => {
        this.components = components;
        this.#chooseStored();
        this.saving = "completed";
      });
      setTimeout(() => runInAction(() => (this.saving = "waiting")), this.#lasts.done);
    } catch (error) {
      this.#needs.reportError("save components", error);
      runInAction(() => {
        this.failed = true;
        this.saving = "waiting";
      });
    }
  }

  async #load() {
    this.#isLoading = true;
    const seen = pause(this.#lasts.loading);
    const { ask, details: find } = this.#needs;
    const word = await ask(() => find(this.#word));
    const candidates = await Promise.all(
      this.components.map(async ({ simplified, pinyin, definition }, index) => {
        const details = await ask(() => find(simplified));
        // What is there now stays on offer, and so does what stood there before anybody chose.
        const inWord = [definition, word?.components?.[index]?.definition ?? ""];
        return [...new Set([...inWord, ...(details ? meaningsOf(details, pinyin) : [])])].filter(Boolean);
      }),
    );
    await seen;
    runInAction(() => {
      this.candidates = candidates;
      this.#chooseStored();
    });
  }

  #chooseStored() {
    this.chosen = this.components.map(({ definition }) => definition);
  }
}
