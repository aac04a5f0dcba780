import { AWARDS } from "../../rules/study/awardCatalogue.ts";
import { CATEGORIES, categoryPicture } from "../../rules/texts/categories.ts";
import {
  EXTRA_ARTICLES_PICTURE,
  finalSection,
  HSK_LEVELS,
  landmarkPicture,
} from "../../rules/words/hskLevels.ts";
import { Face, Picture, SectionBadge } from "../index.ts";

const upTo = (count: number) => Array.from({ length: count }, (_, index) => index + 1);

const PLACES = [
  ...HSK_LEVELS.flatMap((level) =>
    upTo(finalSection(level)).map((section) => landmarkPicture(level, section)),
  ),
  EXTRA_ARTICLES_PICTURE,
];
const OF_AWARDS = AWARDS.map(({ picture }) => picture).filter((picture) => typeof picture === "string");
const LOCKED = [1121, 1231, 1361, 1431, 1521, 1641, 1721, EXTRA_ARTICLES_PICTURE + 1];
const TOPICS = CATEGORIES.map(categoryPicture);

/** Every drawing of the picture table, in the size of the learning path or smaller. */
export const Pictures = () => (
  <>
    {[PLACES, LOCKED, OF_AWARDS].map((pictures) => (
      <div className="line wrap" key={pictures[0]}>
        {pictures.map((picture) => (
          <Picture key={picture} picture={picture} />
        ))}
      </div>
    ))}
    <div className="line wrap">
      <SectionBadge level={2} section={3} locked={false} />
      <SectionBadge level={2} section={6} locked size={120} />
      <SectionBadge level={2} section={7} locked={false} extraArticles />
    </div>
    <div className="line wrap">
      {TOPICS.map((picture, index) => (
        <Picture key={picture} picture={index % 3 ? picture : picture + 1} size={56} />
      ))}
    </div>
    <div className="line wrap">
      {upTo(37).map((speaker) => (
        <Face key={speaker} speaker={{ id: String(speaker) }} size={56} />
      ))}
    </div>
  </>
);
