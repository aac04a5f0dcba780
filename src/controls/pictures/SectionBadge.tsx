import { EXTRA_ARTICLES_PICTURE, landmarkPicture } from "../../rules/words/hskLevels.ts";
import { Picture } from "./Picture.tsx";

interface SectionBadgeProps {
  /** HSK level of the learning path. */
  level: number;
  /** From 1. */
  section: number;
  /** Not reached or not finished. */
  locked: boolean;
  /** Stands for the lessons beside the path, whatever the section. */
  extraArticles?: boolean;
  size?: number;
}

/** The landmark of a section of the learning path. */
export const SectionBadge = ({ level, section, locked, extraArticles, size }: SectionBadgeProps) => (
  <Picture
    picture={(extraArticles ? EXTRA_ARTICLES_PICTURE : landmarkPicture(level, section)) + Number(locked)}
    {...(size && { size })}
  />
);
