import { makeAutoObservable, observableRef } from "mobx";
import { pick, shuffled, type Chance } from "../../../rules/chance.ts";
import {
  AVATARS_TO_CHOOSE,
  avatarCollectionOf,
  type AvatarCollection,
  type AvatarId,
} from "../../../rules/people/avatars.ts";

const PAGE = 20;

/** The drawn people to choose from, in a new order at each visit. */
export class AvatarCatalogue {
  /** Empty: all collections. */
  filter: readonly AvatarCollection[] = [];
  readonly #ids: readonly AvatarId[];
  readonly #random: Chance;
  count = PAGE;

  constructor(random: Chance) {
    this.#random = random;
    this.#ids = shuffled(AVATARS_TO_CHOOSE, random);
    makeAutoObservable(this, { filter: observableRef }, { autoBind: true });
  }

  get matching(): readonly AvatarId[] {
    if (this.filter.length === 0) return this.#ids;
    const chosen = new Set(this.filter);
    return this.#ids.filter((id) => chosen.has(avatarCollectionOf(id)));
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

  applyFilter(filter: readonly AvatarCollection[]) {
    this.filter = filter;
    this.count = PAGE;
  }

  pickRandom(): AvatarId {
    return pick(this.matching, this.#random)!;
  }
}
