import { Requests } from "./requests.ts";

interface Toast {
  sentence: string;
  action?: { label: string; onClick: () => void };
}

export const notices = new Requests<Toast>();

/** A short sentence at the foot of the screen (a toast), for four seconds. `action` offers a way on, such as "Undo". */
export const showNotice = (sentence: string, action?: Toast["action"]) => notices.add({ sentence, action });
