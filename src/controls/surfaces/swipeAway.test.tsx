import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { pause } from "../../rules/time.ts";
import { useSwipeAway } from "./swipeAway.ts";

function Row({ onAway }: { onAway: () => void }) {
  const swipe = useSwipeAway(onAway);
  return (
    <div {...swipe} style={{ ...swipe.style, width: 300, height: 50 }}>
      好
    </div>
  );
}

function drag(row: HTMLElement, across: number, down: number, end = "touchend") {
  const touch = (type: string, x: number, y: number) => {
    const at = new Touch({ identifier: 1, target: row, clientX: x, clientY: y });
    const touches = type === end ? [] : [at];
    row.dispatchEvent(new TouchEvent(type, { bubbles: true, touches, changedTouches: [at] }));
  };
  touch("touchstart", 200, 20);
  touch("touchmove", 200 + across / 2, 20 + down / 2);
  touch(end, 200 + across, 20 + down);
}

test("a row goes when it is swiped far enough, not when the list scrolls", async () => {
  const onAway = vi.fn<() => void>();
  const screen = await render(<Row onAway={onAway} />);
  const row = screen.getByText("好").element() as HTMLElement;
  drag(row, -60, 0);
  drag(row, -40, 200);
  // A call comes in.
  drag(row, -160, 10, "touchcancel");
  await pause(300);
  expect(onAway).not.toHaveBeenCalled();
  expect(row.style.translate).toBe("");
  drag(row, -160, 10);
  await vi.waitFor(() => expect(onAway).toHaveBeenCalledOnce());
  // The list keeps it.
  const place = () => row.getBoundingClientRect().left;
  const left = row.parentElement!.getBoundingClientRect().left;
  await vi.waitFor(() => expect(place()).toBe(left));
});
