import { Bone, Loading, Waiting } from "../../../controls/index.ts";

/** In place of classes, and of the lessons and students in them. */
export const WaitingForClasses = ({ text }: { text?: string }) => (
  <Waiting text={text ?? "Your classes come as soon as you are online."}>
    <Loading>
      <Bone height={300} />
    </Loading>
  </Waiting>
);
