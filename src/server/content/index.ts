export { openContent, type Content } from "./content.ts";
