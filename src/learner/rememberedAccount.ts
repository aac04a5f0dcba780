import type { Account } from "../cloud/account.ts";
import { isData } from "../rules/records/kinds.ts";
import type { AreaContents } from "../storage/areas.ts";
import type { Area } from "../storage/phone.ts";
import { LOCAL_KEYS } from "./local.ts";
import type { Surroundings } from "./surroundings.ts";

/** Who used this phone last, in the browser's open notes. The id tells nobody anything. */
export const LAST_PERSON = "vexilo.person";

type LocalArea = Area<AreaContents["local"]>;

/** Sealed like all else on the phone, since it holds the e-mail address. */
export function rememberAccount(
  { area, reportError }: Pick<Surroundings, "area" | "reportError">,
  account: Account,
) {
  area("local")
    .put([[LOCAL_KEYS.account, { ...account }]])
    .catch((error: unknown) => reportError("remember account", error));
}

/** Who this person was to the account service when it was last heard. */
export async function rememberedAccount(area: LocalArea, uid: string): Promise<Account | null> {
  const storedAccount = await area.get(LOCAL_KEYS.account);
  return isData(storedAccount) && storedAccount.uid === uid ? (storedAccount as unknown as Account) : null;
}
