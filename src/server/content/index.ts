export { openContent, type Content } from "./content.ts";
export { openSound } from "./sound.ts";
