/** What other subjects use of the exercises. */
export { pick, shuffled, type Chance } from "./engine/chance.ts";
