/** How texts are shown: what the editor of articles uses of the reader. */
export { variantOf } from "./outline.ts";
export { ReadingStyle } from "./readingStyle.ts";
export { speakerMeaning } from "./speakerMeaning.ts";
export { StyleTiles, StyleTile, Tiles } from "./StyleTiles.tsx";
