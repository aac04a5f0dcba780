/** The phone knows of no network: there is no reason to wait. When it knows of one, that may still be dead. */
export const phoneIsOffline = () => globalThis.navigator?.onLine === false;
