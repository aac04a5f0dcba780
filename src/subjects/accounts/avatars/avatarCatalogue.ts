import { makeAutoObservable, observable, observableRef, runInAction } from "mobx";
import { pick, shuffled, type Chance } from "../../../content/chance.ts";
import { AVATAR_IDS, collectionOf, drawAvatar, type AvatarId, type CollectionName } from "./catalogue.ts";

const PAGE = 20;

/** The drawn people to choose from, in a new order at each visit, drawn as they come into view. */
export class AvatarCatalogue {
  /** Empty: all collections. */
  filter: readonly CollectionName[] = [];
  readonly drawings = observable.map<AvatarId, string>([], { deep: false });
  readonly #ids: readonly AvatarId[];
  readonly #random: Chance;
  count = PAGE;

  constructor(random: Chance) {
    this.#random = random;
    this.#ids = shuffled(AVATAR_IDS, random);
    makeAutoObservable(this, { drawings: false, filter: observableRef }, { autoBind: true });
  }

  get matching(): readonly AvatarId[] {
    if (this.filter.length === 0) return this.#ids;
    const chosen = new Set(this.filter);
    return this.#ids.filter((id) => chosen.has(collectionOf(id)));
  }

  get visible(): readonly AvatarId[] {
    return this.matching.slice(0, this.count);
  }

  get hasMore() {
    return this.visible.length < this.matching.length;
  }

  showMore() {
    this.count += PAGE;
  }

  applyFilter(filter: readonly CollectionName[]) {
    this.filter = filter;
    this.count = PAGE;
  }

  pickRandom(): AvatarId {
    return pick(this.matching, this.#random)!;
  }

  /** The drawing, made once. */
  async draw(id: AvatarId): Promise<string> {
    const earlier = this.drawings.get(id);
    if (earlier !== undefined) return earlier;
    const drawing = await drawAvatar(id);
    runInAction(() => this.drawings.set(id, drawing));
    return drawing;
  }
}
