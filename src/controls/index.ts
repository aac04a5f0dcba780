/**
 * The look of the app. README.md says what to use for what; the gallery (/gallery while developing) shows it.
 */
export * from "./buttons/Button.tsx";
export * from "./buttons/ChoiceButton.tsx";
export * from "./buttons/ProgressButton.tsx";
export * from "./buttons/RoundButton.tsx";
export * from "./buttons/SaveToggleButton.tsx";
export * from "./chinese/AnnotatedSentence.tsx";
export * from "./chinese/answers.tsx";
export * from "./chinese/ChoiceGrid.tsx";
export * from "./chinese/definitionText.ts";
export * from "./chinese/HanRunText.tsx";
export * from "./chinese/tones.tsx";
export { ChineseWritingContext, useChineseWriting, type ChineseWriting } from "./chinese/writing.tsx";
export * from "./fields/CheckRow.tsx";
export * from "./fields/DateParts.tsx";
export * from "./fields/DayPick.tsx";
export * from "./fields/Field.tsx";
export * from "./fields/InputBar.tsx";
export * from "./fields/LevelFilterSelector.tsx";
export { Select, type Choice } from "./fields/Select.tsx";
export * from "./fields/SettingsRow.tsx";
export * from "./fields/Switch.tsx";
export * from "./icons/Icon.tsx";
export * from "./icons/topics.ts";
export { LevelTheme, useLevel, type Level } from "./look/LevelTheme.tsx";
export * from "./look/Look.tsx";
export { useWide } from "./look/useWide.ts";
export * from "./marks/marks.tsx";
export { LeaderboardStandingBadge, StatTile } from "./marks/statistics.tsx";
export {
  showAppDialog,
  showConfirmDialog,
  showInfoDialog,
  showLevelColoredDialog,
  type AppDialogOptions,
} from "./overlays/appDialogs.ts";
export * from "./overlays/Dialog.tsx";
export * from "./overlays/EditSheet.tsx";
export * from "./overlays/Menu.tsx";
export { showNotice } from "./overlays/notices.ts";
export { copyLink, shareLink } from "./overlays/shareLink.ts";
export * from "./overlays/Sheet.tsx";
export * from "./people/Avatar.tsx";
export * from "./people/initials.ts";
export * from "./people/LevelAvatar.tsx";
export * from "./pictures/Bear.tsx";
export * from "./pictures/Confetti.tsx";
export * from "./pictures/Empty.tsx";
export * from "./pictures/Face.tsx";
export * from "./pictures/landscape.tsx";
export * from "./pictures/loading.tsx";
export * from "./pictures/Picture.tsx";
export * from "./pictures/placeholders.tsx";
export * from "./pictures/SectionBadge.tsx";
export { redraw } from "./pictures/redraw.ts";
export * from "./progress/progress.tsx";
export * from "./progress/StartRing.tsx";
export * from "./progress/StudiedLeveledChart.tsx";
export * from "./sound/SoundButton.tsx";
export * from "./surfaces/focus.ts";
export * from "./surfaces/MoreBelow.tsx";
export * from "./surfaces/Collapsible.tsx";
export * from "./surfaces/Page.tsx";
export * from "./surfaces/surfaces.tsx";
export * from "./surfaces/swipeAway.ts";
export { startGuidedTour } from "./tour/tours.ts";
export * from "./tour/TourStep.tsx";
export * from "./tour/useGuidedTour.ts";
