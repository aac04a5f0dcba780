/**
 * The look of the app. README.md says what to use for what; the gallery (/gallery while developing) shows it.
 */
import "./look/tokens.css";
import "./look/ground.css";

export * from "./buttons/Button.tsx";
export * from "./buttons/ProgressButton.tsx";
export * from "./buttons/RoundButton.tsx";
export * from "./chinese/AnnotatedSentence.tsx";
export * from "./chinese/answers.tsx";
export * from "./chinese/writing.tsx";
export * from "./fields/Field.tsx";
export * from "./fields/Switch.tsx";
export * from "./icons/Icon.tsx";
export * from "./icons/topics.ts";
export * from "./look/LevelTheme.tsx";
export * from "./marks/marks.tsx";
export * from "./overlays/Dialog.tsx";
export * from "./overlays/Sheet.tsx";
export * from "./pictures/Bear.tsx";
export * from "./pictures/Empty.tsx";
export * from "./pictures/landscape.tsx";
export * from "./pictures/loading.tsx";
export * from "./progress/progress.tsx";
export * from "./surfaces/Page.tsx";
export * from "./surfaces/surfaces.tsx";
