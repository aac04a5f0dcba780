import { HOUR } from "../../rules/time.ts";
import { counted } from "../../rules/wording.ts";
import type { Mail } from "../mail/index.ts";

const inHours = (time: number) => counted(time / HOUR, "hour");

export const verificationMail = (to: string, address: string): Mail => ({
  to,
  subject: "Confirm your email address for Vexilo",
  text: "Welcome to Vexilo!\n\nPlease confirm that this address is yours. Then you can always get back into your account, and your progress stays safe.",
  button: { label: "Confirm address", address },
});

export const changeMail = (to: string, address: string): Mail => ({
  to,
  subject: "Your new email address for Vexilo",
  text: "You asked to use this address for your Vexilo account. It changes when you press the button.\n\nIf that wasn't you, leave this mail alone: nothing will change.",
  button: { label: "Use this address", address },
});

export const changedNotice = (to: string): Mail => ({
  to,
  subject: "Your email address for Vexilo was changed",
  text: "Your Vexilo account now uses another email address, and this one no longer signs in.\n\nIf that wasn't you, please write to us in the app under Support.",
});

/** The first administrator confirms the address with a password chosen over this mail. */
export const adminMail = (to: string, address: string, lasts: number): Mail => ({
  to,
  subject: "Confirm your email address for Vexilo with a new password",
  text: `Welcome to Vexilo!\n\nThis is the address of its administrator. To show that it is yours, please choose a new password over the button. It works for ${inHours(lasts)}.\n\nThe app signs you out then: sign in again with the new password, and you are the administrator.`,
  button: { label: "Confirm and choose password", address },
});

export const resetMail = (to: string, address: string, lasts: number): Mail => ({
  to,
  subject: "Choose a new password for Vexilo",
  text: `Press the button to choose a new password. It works for ${inHours(lasts)}.\n\nIf you didn't ask for this, leave this mail alone: your password stays as it is.`,
  button: { label: "Choose password", address },
});
