import { redactSensitiveText } from "./redaction";

const record = { id: 1, password: 'a "quoted" \\ word\\', name: "Ada" };
const json = JSON.stringify(record);
const safe = '{"id":1,"password":"[Redacted]","name":"Ada"}';

test.each([
  ["JSON", json, safe],
  ["JSON quoted in JSON", JSON.stringify({ body: json }), JSON.stringify({ body: safe })],
  [
    "JSON quoted twice",
    JSON.stringify([JSON.stringify([json])]),
    JSON.stringify([JSON.stringify([safe])]),
  ],
  ["JSON that was cut", '{"id":1,"token":"abc', '{"id":1,"token":"[Redacted]"'],
  [
    "the address to which a sign-in comes back",
    "GET https://tuvi.test/callback?state=1&code=4%2F0Ab.c-d&scope=a failed",
    "GET https://tuvi.test/callback?state=1&code=[Redacted]&scope=a failed",
  ],
  [
    "an ordinary sentence",
    'No "password": 404 (status code=12)',
    'No "password": 404 (status code=12)',
  ],
])("a report keeps no secret of %s", (_, text, redacted) => {
  expect(redactSensitiveText(text)).toBe(redacted);
});
