import type { ReactNode } from "react";
import { Bone, Columns, Loading } from "../../../controls/index.ts";
import type { WordComponent, WordDetails } from "../../../rules/words/words.ts";
import { WordPicture } from "../words/WordPicture.tsx";
import { Classifiers } from "./Classifiers.tsx";
import { ComponentsCard } from "./ComponentsCard.tsx";
import { Definitions } from "./Definitions.tsx";
import { Examples } from "./Examples.tsx";
import { SimilarWords } from "./SimilarWords.tsx";
import css from "./entry.module.css";

export interface EntryProps {
  /** Undefined while it is on its way. */
  details: WordDetails | undefined;
}

interface MoreAboutWordProps extends EntryProps {
  /** Stands before all, while the rest is still coming, too. */
  head?: ReactNode;
  /** After the definitions. */
  children?: ReactNode;
  /** What the character is made of as it is drawn, where that is another one than the simplified. */
  parts?: readonly WordComponent[];
  /** The picture stands above already. */
  isPictured?: boolean;
}

/** What a word means and what it is made of; on wide screens its relatives and sentences stand beside that. */
export const MoreAboutWord = ({ details, head, children, parts, isPictured }: MoreAboutWordProps) => (
  <Columns>
    <>
      {head}
      {details ? (
        <>
          {details.icon && !isPictured && <WordPicture icon={details.icon} className={css.picture} />}
          <Definitions key={details.word} details={details} />
          {children}
          {details.classifiers && <Classifiers words={details.classifiers} />}
          {parts ? (
            <ComponentsCard details={{ ...details, components: parts }} />
          ) : (
            details.components && <ComponentsCard details={details} editable />
          )}
        </>
      ) : (
        <Loading>
          <Bone height={130} />
        </Loading>
      )}
    </>
    {details && (
      <>
        <SimilarWords details={details} />
        <Examples details={details} />
      </>
    )}
  </Columns>
);
