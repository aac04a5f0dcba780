import { Component, lazy, Suspense, useMemo, type ComponentType, type ReactNode } from "react";
import { Waiting } from "./Waiting.tsx";
import { FailedPage } from "./FailedPage.tsx";

interface LoadedProps<Module, Props extends object> {
  load: () => Promise<Module>;
  pick: (module: Module) => ComponentType<Props>;
  props: Props;
}

/** Shows a component whose code is fetched when it is first needed. A failure stays inside its own place. */
export function Loaded<Module, Props extends object>({ load, pick, props }: LoadedProps<Module, Props>) {
  const Part = useMemo(
    () => lazy(async () => ({ default: pick(await load()) })),
    // `pick` is written in place and always picks the same component.
    // eslint-disable-next-line react/exhaustive-deps
    [load],
  ) as unknown as ComponentType<Props>;
  return (
    <Guard>
      <Suspense fallback={<Waiting />}>
        <Part {...props} />
      </Suspense>
    </Guard>
  );
}

/** Keeps a fault in one page from taking the others along. */
export class Guard extends Component<{ children: ReactNode }, { error: unknown }> {
  state = { error: undefined as unknown };

  static getDerivedStateFromError(error: unknown) {
    return { error };
  }

  render() {
    return this.state.error === undefined ? this.props.children : <FailedPage />;
  }
}
