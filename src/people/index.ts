/** People: what other subjects use of them. */
export { PeopleList } from "./PeopleList.tsx";
export { PersonRow } from "./PersonRow.tsx";
