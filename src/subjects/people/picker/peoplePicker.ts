import { makeAutoObservable, observableRef, runInAction } from "mobx";
import type { SaveProgress } from "../../../controls/index.ts";
import type { Group } from "./groups.ts";

interface PickerNeeds {
  search(typed: string): Promise<readonly string[]>;
  /** How long the check mark of "Save changes" stays. */
  readonly doneFor?: number;
}

const without = (ids: readonly string[], others: readonly string[]) =>
  ids.filter((id) => !others.includes(id));

/** People who are chosen for a group, and the search for more. A choice counts when the server has taken it. */
export class PeoplePicker {
  readonly group: Group;
  section: "chosen" | "search" = "search";
  /** Null as long as nobody knows who is chosen already. */
  saved: readonly string[] | null = null;
  chosen: readonly string[] = [];
  /** The server could not say who is chosen already. */
  failed = false;
  progress: SaveProgress = "waiting";

  typed = "";
  matches: readonly string[] = [];
  search: "idle" | "waiting" | "answered" | "failed" = "idle";

  readonly #needs: PickerNeeds;
  /** Answers to an earlier text come too late. */
  #turn = 0;

  constructor(group: Group, needs: PickerNeeds) {
    this.group = group;
    this.#needs = needs;
    makeAutoObservable(
      this,
      { group: false, saved: observableRef, chosen: observableRef, matches: observableRef },
      { autoBind: true },
    );
    void this.load();
  }

  get added() {
    return without(this.chosen, this.saved ?? []);
  }

  get removed() {
    return without(this.saved ?? [], this.chosen);
  }

  get hasChanges() {
    return this.added.length + this.removed.length > 0;
  }

  get isFull() {
    return this.chosen.length >= this.group.most;
  }

  async load() {
    this.failed = false;
    try {
      const saved = await this.group.load();
      runInAction(() => {
        this.saved = this.chosen = saved;
        this.section = saved.length > 0 ? "chosen" : "search";
      });
    } catch {
      runInAction(() => (this.failed = true));
    }
  }

  show(section: PeoplePicker["section"]) {
    this.section = section;
  }

  choose(uid: string, isChosen: boolean) {
    const others = without(this.chosen, [uid]);
    this.chosen = isChosen ? [...others, uid] : others;
  }

  async type(typed: string) {
    this.typed = typed;
    const turn = ++this.#turn;
    const isEmpty = typed.trim() === "";
    this.search = isEmpty ? "idle" : "waiting";
    if (isEmpty) this.matches = [];
    else {
      const people = await this.#needs.search(typed).catch(() => null);
      if (turn !== this.#turn) return;
      runInAction(() => {
        this.matches = people ?? [];
        this.search = people ? "answered" : "failed";
      });
    }
  }

  /** Answers with those who could not be added. Rejects when nothing was saved: the choice then stays. */
  async save(): Promise<readonly string[]> {
    const { chosen, added, removed, progress } = this;
    if (progress !== "waiting") return [];
    this.progress = "thinking";
    try {
      const refused = await this.group.save(added, removed);
      runInAction(() => {
        this.saved = without(chosen, refused);
        this.chosen = without(this.chosen, refused);
        this.progress = "completed";
      });
      setTimeout(() => runInAction(() => (this.progress = "waiting")), this.#needs.doneFor ?? DONE_FOR);
      return refused;
    } catch (error) {
      runInAction(() => (this.progress = "waiting"));
      throw error;
    }
  }

  /** Leaves everything as it was saved. */
  discard() {
    this.chosen = this.saved ?? [];
  }
}

const DONE_FOR = 1000;
