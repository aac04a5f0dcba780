/** The phone knows of no network: there is no reason to wait. When it knows of one, that may still be dead. */
export const phoneIsOffline = () => globalThis.navigator?.onLine === false;

/** How long to wait for an answer that usually takes so many milliseconds at most. */
export const patienceWith = (usual: number) => (phoneIsOffline() ? 300 : usual);

/** Whether the server can be asked now. A socket looks open for half a minute after the phone has lost its network. */
export const isServerReached = ({ online }: { readonly online: boolean }) => online && !phoneIsOffline();
