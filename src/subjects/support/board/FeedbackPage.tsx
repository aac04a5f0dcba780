import type { PageProps } from "../../../journeys/pages.ts";
import { BoardPage } from "./BoardPage.tsx";
import { Discussion } from "./Discussion.tsx";

/** The board, or one thread of it. */
export const Page = ({ parameters: { thread } }: PageProps) =>
  thread === undefined ? <BoardPage /> : <Discussion key={thread} id={thread} />;
