/** One credential of each kind, and two from elsewhere that can only be removed. */
import { encodeLoginSecret } from "@/contract/secrets/websiteLoginSchemas";
import type { Account } from "../world/Account";
import { keepCredential, vaultOf } from "../world/vault";

const LOGIN = encodeLoginSecret({
  fields: [
    { label: "Username", value: "ana", hidden: false },
    { label: "Password", value: "spring-rain-9", hidden: true },
  ],
});

export function seedVault(account: Account) {
  const vault = vaultOf({ account, space: account.defaultSpace }, {});
  const origin = "https://api.example.com";
  keepCredential(vault, { name: "newsletter", origin, auth: { type: "bearer" } }, "tok-1");
  const header = { type: "header", name: "x-api-key" } as const;
  keepCredential(
    vault,
    { name: "weather", origin: "https://weather.example.net", auth: header },
    "k-2",
  );
  const basic = { type: "basic", username: "reports" } as const;
  keepCredential(
    vault,
    { name: "reports", origin: "https://reports.example.org", auth: basic },
    "p-3",
  );
  const shop = "https://shop.example.com:8443";
  keepCredential(vault, { name: "shop", origin: shop, auth: { type: "login" } }, LOGIN);
  keepCredential(vault, { name: "backup-key", origin: "", auth: { type: "command" } }, "b-4");
  keepCredential(vault, { name: "OLD_TOKEN", origin, auth: { type: "bearer" } }, "o-5");
  keepCredential(vault, { name: "printer", origin: "https://printer.example", auth: null }, "x-6");
}
