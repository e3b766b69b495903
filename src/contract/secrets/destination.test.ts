/*
 * Checks where a secret may be sent and in what form, by parsing samples and comparing the
 * complaints, mostly word for word. Small helpers build a destination and turn failures into lines
 * of path and message. The option for private HTTP hosts changes both what is accepted and how a
 * refusal is worded, so the tables run with it and without it. The last tests turn to header
 * names, the stored form of a destination, and requests that use a secret.
 */
import { BotSecretAuth, botSecretDestinationSchema, type DestinationOptions } from "./destination";
import { BotSecretDestinationInput, SecretHttpRequest } from "./vault";

const lan = { allowPrivateHttpOrigin: true };
/**
 * Defaults to a bearer secret with an ordinary name, so that a case states just what it is about.
 * It sets an origin in every case, which is why the accepted command variable is written out by
 * hand.
 */
const destination = (origin: string, type = "bearer", name = "key") => ({
  name,
  origin,
  auth: { type },
});

function issues(value: object, options?: DestinationOptions) {
  const { error } = botSecretDestinationSchema(options).safeParse(value);
  // A valid value gives undefined and not an empty list; the table of accepted destinations relies
  // on that.
  return error?.issues.map((issue) => `${issue.path}: ${issue.message}`);
}

test.each<[string, object, DestinationOptions]>([
  ["a site", destination("https://a.example:8443"), {}],
  ["a site with its slash", destination("https://a.example/", "login"), {}],
  ["a machine at home, where that is allowed", destination("http://192.168.1.5:8080"), lan],
  ["a command variable", { name: "deploy-key", auth: { type: "command" } }, {}],
])("a secret may go to %s", (_, value, options) => {
  expect(issues(value, options)).toBeUndefined();
});

const httpsOnly =
  "origin: Expected an HTTPS origin without a path, credentials, query, or fragment";
/**
 * The wording when private HTTP hosts are allowed. It has to name that second choice, or the user
 * would be told less than the schema accepts.
 */
const httpsOrLan =
  "origin: Expected an HTTPS origin, or an HTTP origin on a private LAN host, without a path, credentials, query, or fragment";

// These run without the option, so even the home address fails. A bare "?" is enough for a
// refusal, while a closing slash alone is accepted above. The two literal IP addresses fail in
// spite of HTTPS; cloud machines reach their instance metadata at such addresses.
test.each([
  "https://a.example/login",
  "https://a.example/?",
  "https://a.example#top",
  "https://ada@a.example",
  "https://169.254.169.254",
  "https://[fd00:ec2::254]",
  "http://192.168.1.5",
  "ftp://a.example",
  "a.example",
])("a secret is never sent to %s", (origin) => {
  expect(issues(destination(origin))).toEqual([httpsOnly]);
});

test.each<[string, object, string[]]>([
  ["unencrypted to the world", destination("http://a.example"), [httpsOrLan]],
  [
    "a login unencrypted even at home",
    destination("http://192.168.1.5", "login"),
    ["origin: Website logins require an HTTPS origin"],
  ],
  [
    "nowhere",
    destination(""),
    ["origin: Missing. Add the site's address, such as https://example.com"],
  ],
  [
    "to commands under a reserved name, and to a site",
    destination("https://a.example", "command", "path"),
    [
      "origin: Command variables have no site; leave origin empty",
      "name: $PATH is reserved and cannot be used as a command variable; choose another name",
    ],
  ],
])("a secret doesn't go %s", (_, value, expected) => {
  // The option is on for all of these, so the login case shows that logins stay bound to HTTPS
  // even where plain HTTP is allowed at home. The last case shows that both complaints are
  // reported at once, the origin first.
  expect(issues(value, lan)).toEqual(expected);
});

test("a secret can't be sent as a header that steers the request itself", () => {
  const accepts = (name: string) => BotSecretAuth.safeParse({ type: "header", name }).success;
  expect(["X-Api-Key", "Authorization"].filter(accepts)).toHaveLength(2);
  const steering = ["cookie", "Content-Type", "X-Forwarded-For", "proxy-authorization"];
  // The samples cover exact names in either letter case, the prefixes "proxy-" and "sec-",
  // "forwarded" inside a name, and names with a blank or a colon, which HTTP does not allow.
  expect([...steering, "sec-fetch-mode", "a b", "a:b", ""].filter(accepts)).toEqual([]);
});

test("what the vault stores needs a site, unless it is for commands", () => {
  const { error } = BotSecretDestinationInput.safeParse(destination(""));
  // The stored form words the complaint differently from botSecretDestinationSchema, which says
  // "Missing" and gives an example address.
  expect(error?.issues).toMatchObject([{ path: ["origin"], message: "A site is required" }]);
  expect(BotSecretDestinationInput.safeParse(destination("", "command")).success).toBe(true);
});

test("a request that only reads has no body", () => {
  const request = { name: "key", url: "https://a.example", body: "{}" };
  // The request names no method and is treated as one that reads. The same body passes below once
  // the method is POST, where the content type is filled in as JSON.
  expect(SecretHttpRequest.safeParse(request).error?.issues).toMatchObject([
    { message: "This method cannot have a body" },
  ]);
  expect(SecretHttpRequest.parse({ ...request, method: "POST" })).toMatchObject({
    contentType: "application/json",
  });
});
