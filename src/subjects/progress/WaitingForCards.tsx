import { Bone, Loading, Waiting } from "../../controls/index.ts";

/** In place of figures about the learner. */
export const WaitingForCards = () => (
  <Waiting text="This phone doesn't know your progress. It shows as soon as you are online.">
    <Loading>
      <div className="stack">
        <Bone height={230} />
        <Bone height={260} />
      </div>
    </Loading>
  </Waiting>
);
