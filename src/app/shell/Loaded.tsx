import { Component, lazy, Suspense, useMemo, type ComponentType, type ReactNode } from "react";
import { Loading, Spinner } from "../../controls/index.ts";
import { FailedPage } from "./FailedPage.tsx";

interface LoadedProps<Module, Props extends object> {
  load: () => Promise<Module>;
  /** Always the same component of the module. */
  pick: (module: Module) => ComponentType<Props>;
  props: Props;
  /** For small parts: shows nothing while it loads or when it fails. */
  quiet?: boolean;
}

/** Shows a component whose code is fetched when it is first needed. A failure stays inside its own place. */
export function Loaded<Module, Props extends object>({
  load,
  pick,
  props,
  quiet = false,
}: LoadedProps<Module, Props>) {
  const Part = useMemo(
    () => lazy(async () => ({ default: pick(await load()) })) as unknown as ComponentType<Props>,
    // oxlint-disable-next-line react/exhaustive-deps -- `pick` is written in place, but never changes
    [load],
  );
  return (
    <Guard instead={quiet ? null : <FailedPage />}>
      <Suspense fallback={quiet ? null : <Waiting />}>
        <Part {...props} />
      </Suspense>
    </Guard>
  );
}

const Waiting = () => (
  <div className="notice-page">
    <Loading>
      <Spinner />
    </Loading>
  </div>
);

/** Keeps a fault in one page from taking the others along. */
export class Guard extends Component<{ instead: ReactNode; children: ReactNode }, { failed: boolean }> {
  state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  render() {
    return this.state.failed ? this.props.instead : this.props.children;
  }
}
