/*
 * Checks how OAuth placeholders are found, filled and escaped, and how extra sign-in parameters
 * are read. The filling tests share one set of awkward values.
 */
import {
  mcpOAuthEnvReferences,
  parseMcpOAuthAuthorizationParams,
  resolveMcpOAuthEnv,
  resolveMcpOAuthFileTemplate,
  resolveMcpOAuthTemplate,
} from "./mcpOauth";

/**
 * The quotation mark tests JSON escaping, the client id shows that filled text is not filled
 * again, and the empty scope counts as missing.
 */
const values = { access_token: 'a"b', client_id: "{{oauth.scope}}", scope: "" };

test.each([
  ["a name in blanks", "Bearer {{ oauth.access_token }}!", 'Bearer a"b!'],
  ["a value that looks like a placeholder", "{{oauth.client_id}}", "{{oauth.scope}}"],
  ["capitals, which make no placeholder", "{{OAUTH.access_token}}", "{{OAUTH.access_token}}"],
  ["a placeholder without an end", "{{oauth.access_token }", "{{oauth.access_token }"],
])("fills in %s", (_, template, filled) => {
  expect(resolveMcpOAuthTemplate(template, values, "X")).toBe(filled);
});

// `constructor` would be found on the values object through its prototype if names were not
// checked against the list of fields first.
test.each([
  ["no value", "{{oauth.refresh_token}}", "refresh_token"],
  ["an empty value", "{{oauth.scope}}", "scope"],
  ["a field that every object has", "{{oauth.constructor}}", "constructor"],
  ["no name", "{{oauth. }}", ""],
])("a variable is not filled from %s", (_, TOKEN, field) => {
  expect(() => resolveMcpOAuthEnv({ TOKEN }, values)).toThrow(
    `MCP OAuth value oauth.${field} is not available for TOKEN`,
  );
});

// The content decides, not a file name: with 0 in place of each placeholder the first text parses
// as JSON and the second doesn't.
test("values are escaped in JSON files alone", () => {
  const fill = (file: string) => resolveMcpOAuthFileTemplate(file, values, "FILE");
  expect(JSON.parse(fill('{"token":"{{oauth.access_token}}"}'))).toEqual({ token: 'a"b' });
  expect(fill("token={{oauth.access_token}}")).toBe('token=a"b');
});

// Names are trimmed before they are compared, so both spellings of scope count as one, in order of
// first appearance.
test("names each field once, and apart those that do not exist", () => {
  const text = "{{oauth.scope}} {{oauth.access_token}} {{oauth.pin}} {{ oauth.scope }}";
  expect(mcpOAuthEnvReferences(text)).toEqual({
    fields: ["scope", "access_token"],
    unknown: ["pin"],
  });
});

// A repeated name keeps its last value, and a name without a value gets an empty string.
test("the sign-in takes extra parameters, but none of its own", () => {
  expect(parseMcpOAuthAuthorizationParams(" ?prompt=a&hint=b+c%21&prompt=d&flag")).toEqual({
    prompt: "d",
    hint: "b c!",
    flag: "",
  });
  expect(parseMcpOAuthAuthorizationParams(" ")).toEqual({});
  // Names are checked after decoding: %61 is "a", so an escaped `state` is refused too.
  expect(() => parseMcpOAuthAuthorizationParams("prompt=a&st%61te=b")).toThrow(
    "state is set by the OAuth flow and cannot be an extra parameter",
  );
});
