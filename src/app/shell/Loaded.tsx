import { Component, createElement, lazy, Suspense, type ComponentType, type ReactNode } from "react";
import { Loading, Spinner } from "../../controls/index.ts";
import { FailedPage } from "./FailedPage.tsx";

type Load = () => Promise<object>;

interface LoadedProps<Props extends object> {
  load: Load;
  /** The component's name in the module. Without such a component nothing is shown. */
  part: string;
  props: Props;
  /** For small parts: shows nothing while it loads or when it fails. */
  quiet?: boolean;
}

/** Components that were asked for before. React shows these at once, but holds back a new `lazy` for 300 ms. */
const known = new WeakMap<Load, Map<string, ComponentType<object>>>();

function componentOf(load: Load, part: string): ComponentType<object> {
  const parts = known.get(load) ?? new Map<string, ComponentType<object>>();
  known.set(load, parts);
  const asked = parts.get(part);
  if (asked) return asked;
  const component = lazy(async () => {
    try {
      const module = (await load()) as Readonly<Record<string, ComponentType<object> | undefined>>;
      return { default: module[part] ?? Nothing };
    } catch (error) {
      // The next time somebody wants to see it, it is fetched again.
      parts.delete(part);
      throw error;
    }
  });
  parts.set(part, component);
  return component;
}

const Nothing = () => null;

/** Shows a component whose code is fetched when it is first needed. A failure stays inside its own place. */
export function Loaded<Props extends object>({ load, part, props, quiet = false }: LoadedProps<Props>) {
  return (
    <Guard instead={quiet ? null : <FailedPage />}>
      <Suspense fallback={quiet ? null : <Waiting />}>
        {createElement(componentOf(load, part), props)}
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
