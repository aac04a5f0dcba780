import { useEffect } from "react";
import { journeys } from "../../../journeys/journeys.ts";
import type { SignInForm } from "./signInForm.ts";

/** Kept by the tab, not in the address of the page: browsers remember those for the next person. */
const TYPED = "vexilo.typedAddress";

/** Leads from signing in to signing up, or back. An address that was typed already goes along. */
export function useOtherWay(form: SignInForm, other: "login" | "signUp") {
  useEffect(() => {
    const typed = sessionStorage.getItem(TYPED);
    sessionStorage.removeItem(TYPED);
    if (typed) form.changeEmail(typed);
  }, [form]);
  return () => {
    sessionStorage.setItem(TYPED, form.email);
    journeys().openEntrance(other);
  };
}
