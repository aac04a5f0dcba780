/** Claims a thing for this tab until it is closed; false: another tab has it. */
export type Claim = (name: string) => Promise<boolean>;

export interface Claims {
  readonly claim: Claim;
  releaseAll(): void;
}

/** Of all open tabs only one gets a name. */
export function claimsOfThisTab(): Claims {
  let release = () => {};
  const released = new Promise<void>((resolve) => (release = resolve));
  return {
    claim: (name) =>
      new Promise((resolve, reject) => {
        navigator.locks
          .request(name, { ifAvailable: true }, (lock) => {
            resolve(lock !== null);
            return lock ? released : undefined;
          })
          .catch(reject);
      }),
    releaseAll: () => release(),
  };
}
