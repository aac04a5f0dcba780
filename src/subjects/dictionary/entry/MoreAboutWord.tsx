import type { ReactNode } from "react";
import { Bone, Loading } from "../../../controls/index.ts";
import type { WordDetails } from "../../../content/words.ts";
import { ComponentsCard } from "./ComponentsCard.tsx";
import { WordPicture } from "../words/WordPicture.tsx";
import { Classifiers } from "./Classifiers.tsx";
import { Definitions } from "./Definitions.tsx";
import { Examples } from "./Examples.tsx";
import { SimilarWords } from "./SimilarWords.tsx";
import type { Found } from "./useWord.ts";
import css from "./entry.module.css";

export interface EntryProps {
  details: Found<WordDetails>;
}

/** `children` stand after the definitions. */
export function MoreAboutWord({ details, children }: EntryProps & { children?: ReactNode }) {
  if (!details) {
    return (
      <Loading>
        <Bone height={130} />
      </Loading>
    );
  }
  const { word, icon, classifiers, components } = details;
  return (
    <>
      {icon && <WordPicture icon={icon} className={css.picture} />}
      <Definitions key={word} details={details} />
      {children}
      {classifiers && <Classifiers words={classifiers} />}
      {components && <ComponentsCard details={details} editable />}
      <SimilarWords details={details} />
      <Examples details={details} />
    </>
  );
}
