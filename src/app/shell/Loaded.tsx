import { Component, createElement, Suspense, useCallback, type ComponentType, type ReactNode } from "react";
import { Loading, Frame, Spinner, TakesLong } from "../../controls/index.ts";
import { fetchCode } from "../../learner/fetchCode.ts";
import { useAnswer } from "../../learner/useAnswer.ts";
import { FailedPage } from "./FailedPage.tsx";
import { startOver } from "./startOver.ts";

type Load = () => Promise<object>;
type Parts = Readonly<Record<string, ComponentType<object> | undefined>>;

/** What was fetched before shows at once. React's own `lazy` holds each back for 300 ms the first time. */
const fetched = new WeakMap<Load, Parts>();

/** Fetches the code of a page: `fetchCodeAhead` where nobody has opened it yet. */
export async function fetchParts(load: Load, fetch: typeof fetchCode = fetchCode): Promise<void> {
  if (!fetched.has(load)) fetched.set(load, (await fetch(load)) as Parts);
}

interface LoadedProps<Props extends object> {
  load: Load;
  /** The component's name in the module. Without such a component nothing is shown. */
  part: string;
  props: Props;
  /** For small parts: shows nothing while it loads or when it fails. */
  quiet?: boolean;
  /** The way out of a page while its code is missing. */
  onClose?: () => void;
}

/** Shows a component whose code is fetched when it is first needed. A failure stays inside its own place. */
export function Loaded<Props extends object>({
  load,
  part,
  props,
  quiet = false,
  onClose,
}: LoadedProps<Props>) {
  const waiting = quiet ? null : <PageOnItsWay onClose={onClose} />;
  const failed = quiet ? null : <FailedPage onClose={onClose} />;
  return (
    <Guard instead={failed}>
      <Suspense fallback={waiting}>
        <Part load={load} name={part} props={props} waiting={waiting} unreachable={failed} />
      </Suspense>
    </Guard>
  );
}

interface PartProps {
  load: Load;
  name: string;
  props: object;
  waiting: ReactNode;
  /** Until the line is back. */
  unreachable: ReactNode;
}

function Part({ load, name, props, waiting, unreachable }: PartProps) {
  const { knowledge } = useAnswer(useCallback(() => fetchParts(load), [load]));
  const parts = fetched.get(load);
  if (!parts) return knowledge === "unreachable" ? unreachable : waiting;
  const component = parts[name];
  return component ? createElement(component, props) : null;
}

const PageOnItsWay = ({ onClose }: { onClose?: () => void }) => (
  <Frame onBack={onClose} backIcon="close">
    <div className="notice-page" data-page-comes="">
      <Loading>
        <Spinner />
      </Loading>
      <TakesLong onRetry={() => void startOver()} />
    </div>
  </Frame>
);

/** Keeps a fault in one page from taking the others along. */
class Guard extends Component<{ instead: ReactNode; children: ReactNode }, { failed: boolean }> {
  state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  render() {
    return this.state.failed ? this.props.instead : this.props.children;
  }
}
