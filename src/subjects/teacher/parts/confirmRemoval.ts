import { showConfirmDialog } from "../../../controls/index.ts";

export const confirmRemoval = (title: string, message: string) =>
  showConfirmDialog({ title, message, proceed: "Remove", cancel: "Cancel" });
