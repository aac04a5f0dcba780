import type { ReactNode } from "react";
import { Bubble } from "../surfaces/Bubble.tsx";
import { Card } from "../surfaces/Card.tsx";
import { Bone, Loading } from "./Loading.tsx";

const times = (count: number, draw: (index: number) => ReactNode) =>
  Array.from({ length: count }, (_, index) => draw(index));

/** Cards of lessons and articles, as in the lists by topic. */
export const CardsPlaceholder = () => (
  <Loading>
    <div className="stack">
      {times(6, (row) => (
        <TextCardPlaceholder key={row} />
      ))}
    </div>
  </Loading>
);

const TextCardPlaceholder = () => (
  <Card className="line bones">
    <Bone width={84} height={84} round />
    <div className="grow stack">
      <Bone width={70} height={14} />
      <Bone width="85%" height={24} />
      <Bone width={90} height={14} />
    </div>
  </Card>
);

/** Slim rows with a round button at their end: articles and words to practise. */
export const RowsPlaceholder = () => (
  <Loading>
    <div className="cards">
      {times(8, (row) => (
        <Card key={row} className="line bones">
          <div className="grow stack">
            <Bone width={130} height={20} />
            <Bone width="70%" />
          </div>
          <Bone width={30} height={30} round />
        </Card>
      ))}
    </div>
  </Loading>
);

/** Rings in rows of one, two, two. */
export const LearningPathPlaceholder = () => (
  <Loading>
    <div className="path-bones">
      {[1, 2, 2, 1, 2].map((nodes, row) => (
        <div key={row}>
          {times(nodes, (node) => (
            <div className="node" key={node}>
              <Bone width={110} height={110} round />
              <Bone width={90} height={24} />
            </div>
          ))}
        </div>
      ))}
    </div>
  </Loading>
);

/** Lines of a dialogue; `mine` tells for each on which side it stands. */
export const DialoguePlaceholder = ({ mine }: { mine: readonly boolean[] }) => (
  <Loading>
    <div className="stack">
      {mine.map((right, line) => (
        <Bubble key={line} mine={right}>
          <div className="stack">
            <Bone width={180} height={28} />
            <Bone width={120} />
          </div>
        </Bubble>
      ))}
    </div>
  </Loading>
);
