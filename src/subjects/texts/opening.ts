import { journeys } from "../../journeys/journeys.ts";
import type { TextListEntry } from "../../rules/texts/textListEntry.ts";
import { typeOfTextId } from "../../rules/texts/textProgress.ts";

/** Guests read up to HSK 6; the texts above it belong to an account. */
const HIGHEST_FOR_GUESTS = 6;

export const openText = ({ id, hskLevel }: TextListEntry) => void open(id, hskLevel);

async function open(id: string, level: number) {
  if (typeOfTextId(id) === "intro") return journeys().openPage("course", { course: id });
  if (level <= HIGHEST_FOR_GUESTS || (await journeys().needAccount()))
    journeys().openPage("text", { text: id });
}
