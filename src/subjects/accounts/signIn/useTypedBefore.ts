import { useEffect } from "react";
import type { SignInForm } from "./signInForm.ts";

/** On its way from one page to the next, and never stored: a password is part of it. */
let typed: SignInForm | undefined;

/** Whoever goes from signing in to signing up, or back, types nothing twice: `onClick={takeAlong(goThere)}`. */
export function useTypedBefore(form: SignInForm) {
  useEffect(() => {
    if (typed) form.takeOver(typed);
    typed = undefined;
  }, [form]);
  return (goThere: () => void) => () => {
    typed = form;
    goThere();
  };
}
