import {
  Component,
  createElement,
  Suspense,
  useEffect,
  useState,
  type ComponentType,
  type ReactNode,
} from "react";
import { Loading, Page, Spinner, TakesLong } from "../../controls/index.ts";
import { fetchCode as fetchAgain } from "../../data/fetchCode.ts";
import { FailedPage } from "./FailedPage.tsx";
import { startOver } from "./startOver.ts";

type Load = () => Promise<object>;
type Parts = Readonly<Record<string, ComponentType<object> | undefined>>;

/** What was fetched before shows at once. React's own `lazy` holds each back for 300 ms the first time. */
const fetched = new WeakMap<Load, Parts>();

/** Fetches the code of a page ahead, or again after a failure. */
export async function fetchCode(load: Load): Promise<void> {
  if (!fetched.has(load)) fetched.set(load, (await fetchAgain(load)) as Parts);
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
  const waiting = quiet ? null : <Waiting onClose={onClose} />;
  return (
    <Guard instead={quiet ? null : <FailedPage onClose={onClose} />}>
      <Suspense fallback={waiting}>
        <Part load={load} name={part} props={props} waiting={waiting} />
      </Suspense>
    </Guard>
  );
}

interface PartProps {
  load: Load;
  name: string;
  props: object;
  waiting: ReactNode;
}

function Part({ load, name, props, waiting }: PartProps) {
  const [answer, setAnswer] = useState<{ readonly load: Load; readonly failure?: { error: unknown } }>();
  useEffect(() => {
    if (fetched.has(load)) return;
    let isShown = true;
    fetchCode(load).then(
      () => isShown && setAnswer({ load }),
      (error: unknown) => isShown && setAnswer({ load, failure: { error } }),
    );
    return () => void (isShown = false);
  }, [load]);
  if (answer?.load === load && answer.failure) throw answer.failure.error;
  const parts = fetched.get(load);
  if (!parts) return waiting;
  const component = parts[name];
  return component ? createElement(component, props) : null;
}

const Waiting = ({ onClose }: { onClose?: () => void }) => (
  <Page onBack={onClose} backIcon="close">
    <div className="notice-page" data-page-comes="">
      <Loading>
        <Spinner />
      </Loading>
      <TakesLong onRetry={() => void startOver()} />
    </div>
  </Page>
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
