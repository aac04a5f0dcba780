import { useWord, WordPicture } from "../dictionary/index.ts";
import css from "./parts.module.css";

/** The drawing that the dictionary has of a word. */
export function WordDrawing({ word }: { word: string }) {
  const icon = useWord(word).value?.icon;
  return icon ? <WordPicture icon={icon} className={css.picture} /> : <span className={css.picture} />;
}

/** One of our own, beside a text that says the same. */
export const CourseDrawing = ({ src }: { src: string }) => <img className={css.picture} src={src} alt="" />;
