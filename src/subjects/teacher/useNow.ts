import { useLearner } from "../../data/learner.ts";
import { teacherClasses } from "./teacherClasses.ts";

export const useNow = () => useLearner().use(teacherClasses).now;
