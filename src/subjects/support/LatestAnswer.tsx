import { useState } from "react";

interface LatestAnswerProps {
  /** Changes with each answer. */
  id: string | number | undefined;
  text: string | undefined;
}

/** Read aloud when it comes while the conversation is open. What stood there before can be read at leisure. */
export function LatestAnswer({ id, text }: LatestAnswerProps) {
  const [known] = useState(id);
  return (
    <p className="unseen" role="status">
      {id !== known && text}
    </p>
  );
}
