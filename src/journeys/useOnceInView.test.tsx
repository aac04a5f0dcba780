import { Activity, useEffect } from "react";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { useOnceInView } from "./useOnceInView.ts";

type OnceInView = ReturnType<typeof useOnceInView>;

function Page({ tell }: { tell: (onceInView: OnceInView) => void }) {
  const onceInView = useOnceInView();
  useEffect(() => tell(onceInView), [tell, onceInView]);
  return null;
}

test("what follows a wait happens at once on the page in view, later on a covered one, and never on a closed one", async () => {
  const goOn = vi.fn<() => void>();
  let onceInView: OnceInView = () => {};
  const tell = (told: OnceInView) => void (onceInView = told);
  const page = (mode: "visible" | "hidden") => (
    <Activity mode={mode}>
      <Page tell={tell} />
    </Activity>
  );
  const { rerender, unmount } = await render(page("visible"));
  onceInView(goOn);
  await vi.waitFor(() => expect(goOn).toHaveBeenCalledTimes(1));
  await rerender(page("hidden"));
  onceInView(goOn);
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(goOn).toHaveBeenCalledTimes(1);
  await rerender(page("visible"));
  expect(goOn).toHaveBeenCalledTimes(2);
  await unmount();
  onceInView(goOn);
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(goOn).toHaveBeenCalledTimes(2);
});
