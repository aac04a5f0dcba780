/** Accounts and people: what other subjects use of them. */
export { OfPerson, PageOfPerson } from "./profile/OfPerson.tsx";
export { AvatarOf, PersonAvatar } from "./profile/PersonAvatar.tsx";
export { ownProfile } from "./profile/ownProfile.ts";
export { profiles, type KnownProfile } from "./profile/profileStore.ts";
export { AvatarSheet } from "./avatars/AvatarSheet.tsx";
export { ChangeEmailSheet } from "./sheets/ChangeEmailSheet.tsx";
export { EmailVerificationSheet } from "./sheets/EmailVerificationSheet.tsx";
export { RolesSheet } from "./sheets/RolesSheet.tsx";
export { PasswordResetSheet } from "./sheets/PasswordResetSheet.tsx";
export { AccountPromptWhenAsked as AccountPrompt } from "./signIn/AccountPromptWhenAsked.tsx";
export { AccountQuestion } from "./signIn/accountQuestion.ts";
export { hasAnswered } from "./onboarding/answered.ts";
export { tellProviderAnswer } from "./signIn/providerAnswer.ts";
