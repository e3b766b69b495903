import type { AccountSecurity } from "@/contract/account/signIn";
import {
  confirmIdentityOnDevice,
  type IdentityAnswer,
  type IdentityMethod,
  NEW_CODE,
} from "./confirmIdentityOnDevice";
import { legacyAccountSecurity } from "./signInOptions";

const withoutPassword: AccountSecurity = {
  ...legacyAccountSecurity,
  hasPassword: false,
  emailDeletion: true,
  ssoLinked: true,
  sso: { name: "Acme" },
};

/** Plays a person who gives these answers, before a server that takes "right" and "123456". */
function play(security: AccountSecurity, answers: IdentityAnswer[], method?: IdentityMethod) {
  const story: string[] = [];
  const refuse = (text: string) => Promise.reject(new Error(text));
  const result = confirmIdentityOnDevice({
    fetchAccountSecurity: async () => security,
    requestIdentityCode: async () => {
      story.push("mail");
      // The second mail fails, the first and all others arrive.
      if (story.filter((step) => step === "mail").length === 2) await refuse("No mail");
    },
    confirmIdentity: (proof) => {
      const given = "password" in proof ? proof.password : proof.code;
      story.push(`try "${given}"`);
      return ["right", "123456"].includes(given) ? Promise.resolve() : refuse("Wrong");
    },
    reauthenticate: async () => true,
    choose: async (methods) => {
      story.push(`choose ${methods.join(" or ")}`);
      return method ?? null;
    },
    ask: async (kind, error) => {
      story.push(error ? `${kind}: ${error}` : kind);
      return answers.shift() ?? null;
    },
    errorText: (failure) => (failure as Error).message,
  });
  return result.then((confirmed) => [...story, confirmed]);
}

test.each<[string, ReturnType<typeof play>, unknown[]]>([
  [
    "a password is sent as typed, and asked for again with the reason",
    play({ ...withoutPassword, hasPassword: true }, [" right", "right"]),
    ["password", 'try " right"', "password: Wrong", 'try "right"', true],
  ],
  [
    "a code is sent without blanks; a new one clears the error, unless its mail fails",
    play(withoutPassword, ["1", NEW_CODE, NEW_CODE, " 123456 "], "email"),
    [
      "choose sso or email",
      "mail",
      "code",
      'try "1"',
      "code: Wrong",
      "mail",
      "code: No mail",
      "mail",
      "code",
      'try "123456"',
      true,
    ],
  ],
  [
    "a service that is not linked is not offered, and giving up confirms nothing",
    play({ ...withoutPassword, ssoLinked: false }, []),
    ["choose email", false],
  ],
  [
    "closing the dialog gives up",
    play(withoutPassword, [], "email"),
    expect.arrayContaining([false]),
  ],
])("%s", async (_, played, story) => {
  expect(await played).toEqual(story);
});

test("an account without any way fails instead of asking", async () => {
  const none = { ...withoutPassword, ssoLinked: false, emailDeletion: false };
  await expect(play(none, [])).rejects.toThrow();
});
