import { useEffect } from "react";
import { SECOND } from "../../../rules/time.ts";
import type { SignInForm } from "./signInForm.ts";

/** On its way from one page to the next, and never stored: a password is part of it. */
let typed: SignInForm | undefined;
/** Whoever went elsewhere leaves no password behind for the next person. */
const FORGOTTEN_AFTER = 10 * SECOND;

/** Whoever goes from signing in to signing up, or back, types nothing twice, whichever way they go. */
export function useTypedBefore(form: SignInForm) {
  useEffect(() => {
    if (typed) form.takeOver(typed);
    typed = undefined;
    return () => {
      if (form.progress === "completed") return;
      typed = form;
      setTimeout(() => typed === form && (typed = undefined), FORGOTTEN_AFTER);
    };
  }, [form]);
}
