import { isPasskeyServer } from "./passkeyServer";

test.each([
  ["the domain itself, in any case", "https://tuvi.test", "Tuvi.Test", true],
  ["a subdomain", "https://api.tuvi.test", "tuvi.test", true],
  ["never without https", "http://tuvi.test", "tuvi.test", false],
  ["no domain that the app wasn't built for", "https://other.test", "other.test", false],
  ["no server that names somebody else's domain", "https://other.test", "tuvi.test", false],
  ["no server without passkeys", "https://tuvi.test", null, false],
])("%s", (_, server, domain, isTrusted) => {
  expect(isPasskeyServer(server, domain, "first.test, Tuvi.test")).toBe(isTrusted);
});
