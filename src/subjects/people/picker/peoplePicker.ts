import { makeAutoObservable, observableRef, runInAction, when } from "mobx";
import { isCloudError } from "../../../cloud/errors.ts";
import type { SaveProgress } from "../../../controls/index.ts";
import type { Surroundings } from "../../../learner/surroundings.ts";
import { pause } from "../../../rules/time.ts";
import type { PickerGroup } from "./groups.ts";

interface PickerNeeds extends Pick<Surroundings, "ask"> {
  search(typed: string): Promise<readonly string[]>;
  /** How long the check mark of "Save changes" stays. */
  readonly doneFor?: number;
  /** Whoever doesn't type for so long wants an answer. */
  readonly typingFor?: number;
}

const DONE_FOR = 1000;
/** The server answers so many searches a day, and a name has many letters. */
const TYPING_FOR = 250;

const without = (ids: readonly string[], others: readonly string[]) =>
  ids.filter((id) => !others.includes(id));

/**
 * People who are chosen for a group, and the search for more. A choice counts when the server has taken it; until then
 * it lies on top of what the server says.
 */
export class PeoplePicker {
  readonly group: PickerGroup;
  progress: SaveProgress = "waiting";
  /** Who was chosen or taken away here and isn't saved. */
  choices: ReadonlyMap<string, boolean> = new Map();
  /** Undefined until the person does something. */
  asked: "chosen" | "search" | undefined;

  typed = "";
  matches: readonly string[] = [];
  search: "idle" | "waiting" | "answered" | "unreachable" | "refused" = "idle";

  readonly #needs: PickerNeeds;
  /** Answers to an earlier text come too late. */
  #typing = new AbortController();

  constructor(group: PickerGroup, needs: PickerNeeds) {
    this.group = group;
    this.#needs = needs;
    makeAutoObservable(
      this,
      { group: false, choices: observableRef, matches: observableRef },
      { autoBind: true },
    );
  }

  /** The page asks `group.saved` before it lets anybody choose. */
  get #saved() {
    return this.group.saved ?? [];
  }

  /** Who is chosen comes first, if there is anybody but the person who chooses. */
  get section() {
    const others = without(this.#saved, [this.group.administrator?.() ?? ""]);
    return this.asked ?? (others.length > 0 ? "chosen" : "search");
  }

  get added() {
    const chosen = [...this.choices].flatMap(([uid, isChosen]) => (isChosen ? [uid] : []));
    return without(chosen, this.#saved);
  }

  get removed() {
    return this.#saved.filter((uid) => this.choices.get(uid) === false);
  }

  get chosen() {
    return [...without(this.#saved, this.removed), ...this.added];
  }

  /** Who is taken away stays in view until that is saved: a slip is put right by another tap. */
  get listed() {
    return [...this.#saved, ...this.added];
  }

  get hasChanges() {
    return this.added.length + this.removed.length > 0;
  }

  /** Chosen or taken away here, and the server doesn't know. */
  isUnsaved(uid: string) {
    return this.added.includes(uid) || this.removed.includes(uid);
  }

  get isFull() {
    return this.chosen.length >= this.group.most;
  }

  show(section: PeoplePicker["section"]) {
    this.asked = section;
  }

  choose(uid: string, isChosen: boolean) {
    this.asked = this.section;
    this.choices = new Map([...this.choices, [uid, isChosen]]);
  }

  async type(text: string) {
    this.typed = text;
    this.asked = "search";
    this.#typing.abort();
    const { signal: until } = (this.#typing = new AbortController());
    const isEmpty = text.trim() === "";
    this.search = isEmpty ? "idle" : "waiting";
    if (isEmpty) this.matches = [];
    else {
      await pause(this.#needs.typingFor ?? TYPING_FOR);
      const end = (search: PeoplePicker["search"], matches: readonly string[] = []) =>
        runInAction(() => Object.assign(this, { search, matches }));
      const unreachable = () => end("unreachable");
      await this.#needs
        .ask(() => this.#needs.search(text), { until, unreachable })
        .then(
          (people) => end("answered", people),
          // Nobody has a name or address that is longer than the server takes.
          (error: unknown) => end(isCloudError(error, "invalid-argument") ? "answered" : "refused"),
        );
    }
  }

  /** Answers with those who could not be added. Rejects when nothing was saved: the choice then stays. */
  async save(): Promise<readonly string[]> {
    // Whoever leaves meanwhile wants the rest saved, too.
    if (this.progress === "thinking") {
      await when(() => this.progress !== "thinking");
      return this.save();
    }
    if (!this.hasChanges) return [];
    const { choices, added, removed } = this;
    this.progress = "thinking";
    try {
      const refused = await this.group.save(added, removed);
      const isNothingSaved = refused.length === added.length + removed.length;
      runInAction(() => {
        // The list says it by now. What was tapped meanwhile stays.
        this.choices = new Map([...this.choices].filter(([uid, is]) => choices.get(uid) !== is));
        this.progress = isNothingSaved ? "waiting" : "completed";
      });
      setTimeout(() => {
        // The rest may be on its way by now.
        if (this.progress === "completed") runInAction(() => (this.progress = "waiting"));
      }, this.#needs.doneFor ?? DONE_FOR);
      return refused;
    } catch (error) {
      runInAction(() => (this.progress = "waiting"));
      throw error;
    }
  }

  /** Leaves everything as it was saved. */
  discard() {
    this.choices = new Map();
  }
}
