import { observer } from "mobx-react-lite";
import { useEffect, type ReactNode } from "react";
import { LONGEST_PASSWORD, SHORTEST_PASSWORD } from "../../../cloud/account.ts";
import { Button, Card, Field, ProgressButton, showAll } from "../../../controls/index.ts";
import { askForProviders, providersHere } from "./providersHere.ts";
import { PROVIDER_NAMES, type AuthMessage, type SignInForm } from "./signInForm.ts";
import styles from "./SignInPanel.module.css";

const TEXTS = {
  signIn: {
    submit: "Sign in",
    other: "Don’t have an account? Sign up",
    skip: "Skip sign in",
  },
  signUp: {
    submit: "Create account",
    other: "Already have an account? Sign in",
    skip: "Skip account creation",
  },
} as const;

interface SignInPanelProps {
  form: SignInForm;
  /** Leads from signing in to signing up, or back. */
  onSwitch?: () => void;
  onSkip?: () => void;
  /** Small text at the foot, where nothing can be skipped. */
  footnote?: string;
  /** The page of the app to which Google and Microsoft lead back. */
  returnTo: string;
  /** Above the fields, on the card. */
  children?: ReactNode;
}

/** "Enter" behind the address leads to the password, as people expect. */
function goOnToEmptyField(form: HTMLFormElement) {
  const { activeElement } = document;
  const fields = [...form.querySelectorAll("input")];
  const next = fields
    .slice(fields.indexOf(activeElement as HTMLInputElement) + 1)
    .find(({ value }) => value === "");
  const isFilled = activeElement instanceof HTMLInputElement && activeElement.value !== "";
  if (!isFilled || !next) return false;
  next.focus();
  return true;
}

const Message = ({ text, kind }: AuthMessage) => (
  <p
    ref={showAll}
    className={`${styles.message} ${styles[kind]}`}
    role={kind === "error" ? "alert" : "status"}
  >
    {text}
  </p>
);

/** Sign-in and sign-up: on a page of its own, as a step of the first questions, and in the question to guests. */
export const SignInPanel = observer(function SignInPanel(props: SignInPanelProps) {
  const { form, onSwitch, onSkip, footnote, returnTo, children } = props;
  const { mode, progress, busy, canLeave, message } = form;
  const providers = providersHere();
  const texts = TEXTS[mode];
  const isDone = progress === "completed";
  useEffect(askForProviders, []);
  useEffect(() => form.giveUp, [form]);
  return (
    <div className={styles.panel}>
      <form
        className={styles.form}
        noValidate
        onSubmit={(event) => {
          event.preventDefault();
          if (!goOnToEmptyField(event.currentTarget)) void form.submit();
        }}
      >
        <Card className={styles.card}>
          {children}
          <Field
            label="Email"
            type="email"
            icon="envelope"
            autoComplete="email"
            value={form.email}
            onChange={form.changeEmail}
            readOnly={busy}
          />
          <Field
            label="Password"
            type="password"
            icon="lock-key"
            autoComplete={mode === "signIn" ? "current-password" : "new-password"}
            value={form.password}
            onChange={form.changePassword}
            maxLength={LONGEST_PASSWORD}
            readOnly={busy}
          />
          {mode === "signUp" && (
            <p className="tiny dim">The password needs at least {SHORTEST_PASSWORD} characters</p>
          )}
          <ProgressButton type="submit" wide progress={progress}>
            {texts.submit}
          </ProgressButton>
          {message && !message.isOfReset ? (
            <Message {...message} />
          ) : (
            providers.length > 0 && <p className={styles.or}>or continue with</p>
          )}
          <div className="abreast">
            {providers.map((provider) => (
              <Button
                key={provider}
                short
                kind="quiet"
                disabled={busy}
                onClick={() => void form.continueWith(provider, returnTo)}
              >
                {PROVIDER_NAMES[provider]}
              </Button>
            ))}
          </div>
        </Card>
      </form>
      {onSwitch && !isDone && (
        <Button kind="plain" disabled={busy} onClick={onSwitch}>
          {texts.other}
        </Button>
      )}
      {mode === "signIn" && (
        <Button kind="plain" disabled={busy} onClick={() => void form.forgotPassword()}>
          Forgot password
        </Button>
      )}
      {/* Above the buttons it would push another one under the finger. */}
      {message?.isOfReset && <Message {...message} />}
      {onSkip && !isDone && (
        <Button kind="plain" disabled={!canLeave} onClick={onSkip}>
          {texts.skip}
        </Button>
      )}
      {footnote && !onSkip && <p className={`tiny dim ${styles.footnote}`}>{footnote}</p>}
    </div>
  );
});
