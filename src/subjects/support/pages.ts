import type { SubjectPages } from "../../journeys/pages.ts";

export const pages = {
  feedback: { fullScreen: true, load: () => import("./board/FeedbackPage.tsx") },
  chat: { fullScreen: true, load: () => import("./chat/ChatPage.tsx") },
  inbox: { fullScreen: true, load: () => import("./chat/InboxPage.tsx") },
} satisfies SubjectPages;
