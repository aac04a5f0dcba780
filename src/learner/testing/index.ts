export { aLearner, type LearnerWishes } from "./aLearner.ts";
export { MemoryArea } from "./memoryArea.ts";
export { anMp3 } from "./sounds.ts";
