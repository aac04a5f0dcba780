import { lazy, Suspense, useEffect, useState, type ReactNode } from "react";
import { fetchCodeSurely } from "../../learner/fetchCode.ts";
import { useAnswer } from "../../learner/useAnswer.ts";
import { Bone, Loading } from "../pictures/Loading.tsx";
import { NoConnection } from "../pictures/NoConnection.tsx";

/** Lies with the dialogs, which come behind the first screen. */
const Sheet = lazy(async () => {
  const { Sheet: Shown } = await fetchCodeSurely(() => import("./Sheet.tsx"));
  return { default: Shown };
});

interface WhenOpenedProps<Code> {
  /** `fetchCode(() => import("./FeedbackSheet.tsx"))`, the same at each drawing. */
  load: () => Promise<Code>;
  open: boolean;
  onClose: () => void;
  title: string;
  children: (code: Code) => ReactNode;
}

/** For a sheet or dialog that few people open: its code comes with the first time. No tap does nothing meanwhile. */
export function WhenOpened<Code>({ open, ...rest }: WhenOpenedProps<Code>) {
  const [wasOpened, setWasOpened] = useState(open);
  if (open && !wasOpened) setWasOpened(true);
  return wasOpened && <Opened open={open} {...rest} />;
}

/** Usually the code is there before anybody misses it. */
const MISSED_AFTER = 600;

function Opened<Code>({ load, open, onClose, title, children }: WhenOpenedProps<Code>) {
  const { value: code, knowledge, askAgain } = useAnswer(load);
  const [isMissed, setIsMissed] = useState(false);
  useEffect(() => {
    const missed = setTimeout(() => setIsMissed(true), MISSED_AFTER);
    return () => clearTimeout(missed);
  }, []);
  if (code) return children(code);
  if (!isMissed) return null;
  return (
    <Suspense>
      <Sheet open={open} onClose={onClose} title={title}>
        {knowledge === "unreachable" ? (
          <NoConnection text="This comes as soon as you are online." onRetry={askAgain} />
        ) : (
          <Loading>
            <Bone height={200} />
          </Loading>
        )}
      </Sheet>
    </Suspense>
  );
}
