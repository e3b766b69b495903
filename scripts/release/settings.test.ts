import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { generate } from "selfsigned";

type Find = (settings: Record<string, string>) => string[];
const { wrongForOthers, wrongSettings } =
  jest.requireActual<Record<"wrongForOthers" | "wrongSettings", Find>>("./settings");

const folder = mkdtempSync(join(tmpdir(), "tuvi-release-"));
afterAll(() => rmSync(folder, { recursive: true }));

async function certificate(name: string, use: "codeSigning" | "serverAuth", end: string) {
  const file = join(folder, name);
  const { cert } = await generate([{ name: "commonName", value: "Tuvi" }], {
    notBeforeDate: new Date("2020-01-01"),
    notAfterDate: new Date(end),
    extensions: [
      { name: "keyUsage", digitalSignature: true },
      { name: "extKeyUsage", [use]: true },
    ],
  });
  writeFileSync(file, cert);
  return file;
}

const updates = { EXPO_PUBLIC_UPDATES_URL: "https://updates.test/manifest" };
const download = { EXPO_PUBLIC_DOWNLOAD_URL: "https://download.test" };

test.each([
  ["nothing, for one's own phone", {}, []],
  ["a server at home", { EXPO_PUBLIC_SERVER_URL: "http://192.168.1.5:3100" }, []],
  ["the new package alone", download, []],
  ["an address without its scheme", { EXPO_PUBLIC_TERMS_URL: "tuvi.test" }, [/TERMS_URL is "tuvi/]],
  [
    "an address to which the app adds a second slash",
    { EXPO_PUBLIC_DOWNLOAD_URL: "https://a.test/" },
    [/slash/],
  ],
  ["unsigned updates", { ...updates, ...download }, [/needs EXPO_PUBLIC_UPDATES_CERTIFICATE/]],
])("what the build is told: %s", (_, settings, sentences) => {
  expect(wrongSettings(settings)).toEqual(sentences.map((each) => expect.stringMatching(each)));
});

test("updates are signed with a certificate that phones will take", async () => {
  const wrongWith = (file: string) =>
    wrongSettings({ ...updates, ...download, EXPO_PUBLIC_UPDATES_CERTIFICATE: file });
  expect(wrongWith(await certificate("good", "codeSigning", "2090-01-01"))).toEqual([]);
  for (const file of [
    await certificate("old", "codeSigning", "2021-01-01"),
    await certificate("website", "serverAuth", "2090-01-01"),
    "nowhere.pem",
  ]) {
    expect(wrongWith(file)).toEqual([expect.stringContaining("no valid certificate")]);
  }
});

test("a release for others needs its own key and its own terms", () => {
  const key = join(folder, "key.jks");
  writeFileSync(key, "");
  const good = {
    EXPO_PUBLIC_TERMS_URL: "https://tuvi.test/terms",
    EXPO_PUBLIC_PRIVACY_URL: "https://tuvi.test/privacy",
    TUVI_KEYSTORE: key,
    TUVI_KEYSTORE_PASSWORD: "secret",
    TUVI_KEY_ALIAS: "tuvi",
  };
  expect(wrongForOthers(good)).toEqual([]);
  const { EXPO_PUBLIC_TERMS_URL: _, ...withoutTerms } = good;
  const bad = { ...withoutTerms, TUVI_KEYSTORE: "android/app/debug.keystore", TUVI_KEY_ALIAS: "" };
  expect(wrongForOthers(bad)).toEqual([
    expect.stringContaining("EXPO_PUBLIC_TERMS_URL leads to example.com"),
    ...["no file", "the next prebuild deletes", "TUVI_KEY_ALIAS"].map((part) =>
      expect.stringContaining(part),
    ),
  ]);
});
