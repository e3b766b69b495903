/** Ways in that lead out of the app and back. Phones with little memory end it meanwhile. */
import { FAMILY_PIN } from "../family";
import { signInThere } from "./signInThere";
import { test } from "./test";

test("the code from a mail brings somebody in after the app has ended", async ({
  phone,
  server,
}) => {
  const email = `demo+mail-${Date.now()}@tuvi.test`;
  phone.start({ isSignedIn: false });
  await phone.type("Name", "Ana");
  await phone.type("Email", email);
  await phone.press("Continue");
  await phone.sees(`Sent to ${email}`);
  await phone.press("Send another code");
  await phone.sees(`Sent again to ${email}`);
  await phone.leave();
  phone.kill();
  phone.start();
  await phone.type("Code", await server.codeFor(email));
  await phone.sees(/^Otto, /);
});

test.describe("signing in at another service", () => {
  // The server makes its certificate itself.
  test.beforeAll(() => {
    process.env.NODE_TLS_REJECT_UNAUTHORIZED = "0";
  });
  test.afterAll(() => {
    delete process.env.NODE_TLS_REJECT_UNAUTHORIZED;
  });

  test("brings the reason why somebody isn't let in, and what they can do", async ({
    phone,
    server,
  }) => {
    phone.start({ isSignedIn: false, kept: { "tuvi.api_base": server.secureUrl } });
    for (const [code, advice] of [
      ["INVITE_REQUIRED", "Sign-up is by invitation for now"],
      ["account_not_linked", /Sign in the way you did before/],
      ["signup_disabled", "Registration is closed"],
      ["EMAIL_NOT_ALLOWED", "Email is not allowed to register"],
      ["access_denied", /Try again or choose another way/],
      ["email_not_found", /Allow that there/],
      ["unable_to_link_account", /Confirm your email address/],
      ["please_restart_the_process", /not completed. Try again/],
      ["server_error", /Try again in a moment/],
    ] as const) {
      await phone.press("Continue with Google");
      await phone.browses();
      await phone.leave();
      await phone.open(`tuvi://sign-in?error=${code}`);
      await phone.comeBack();
      await phone.sees(advice);
    }
  });

  for (const when of ["the app has ended", "somebody has looked into the app"]) {
    test(`brings them in when ${when} meanwhile`, async ({ phone, server }) => {
      const email = `demo+elsewhere-${Date.now()}@tuvi.test`;
      phone.start({ isSignedIn: false, kept: { "tuvi.api_base": server.secureUrl } });
      await phone.press("Continue with Google");
      const page = await phone.browses();
      await phone.leave();
      if (when === "the app has ended") {
        phone.kill();
        phone.start({ link: await signInThere(page, email) });
      } else {
        await phone.comeBack();
        await phone.leave();
        await phone.open(await signInThere(page, email));
        await phone.comeBack();
      }
      await phone.sees(`Sign in as ${email}?`);
      await phone.press("Sign in");
      await phone.sees(/^Otto, /);
    });
  }

  test("leads no further than the family PIN where a child has had the phone", async ({
    phone,
    server,
  }) => {
    const email = `demo+child-${Date.now()}@tuvi.test`;
    const kept = { "tuvi.api_base": server.secureUrl, "tuvi.family_lock": "open" };
    phone.start({ isSignedIn: false, kept });
    await phone.press("Continue with Google");
    const page = await phone.browses();
    phone.kill();
    phone.start({ link: await signInThere(page, email) });
    await phone.sees(`Sign in as ${email}?`);
    await phone.press("Sign in");
    await phone.type("Digite o PIN da família", FAMILY_PIN);
    await phone.sees(/^Otto, /);
  });

  test("proves who somebody is, also when the app has ended, and leaves no session behind", async ({
    phone,
    server,
  }) => {
    const email = `demo+again-${Date.now()}@tuvi.test`;
    phone.start({ isSignedIn: false, kept: { "tuvi.api_base": server.secureUrl } });
    const signInElsewhere = async (button: string, name: string) => {
      await phone.press(button);
      const link = await signInThere(await phone.browses(), name);
      await phone.leave();
      return link;
    };
    await phone.open(await signInElsewhere("Continue with Acme", email));
    await phone.comeBack();
    for (const name of ["somebody-else", email]) {
      await phone.press("Account");
      await phone.press("Delete account");
      const link = await signInElsewhere("Sign in again", name);
      phone.kill();
      phone.start({ link });
      if (name === email) break;
      await phone.sees(/^That was another account/);
      await phone.press("OK");
    }
    await phone.press("Account");
    await phone.press("Sessions");
    await phone.sees("This device");
    await phone.seesNo("Sign out other sessions");
    await phone.back();
    await phone.press("Delete account");
    await phone.press("Delete");
    await phone.sees("Sign up for Tuvi");
  });
});

test("whoever signs up gets in although the answers get lost", async ({ phone, server }) => {
  const email = `demo+lost-${Date.now()}@tuvi.test`;
  const loseAnswerTo = async (path: RegExp, button: string) => {
    phone.network.losesAnswersTo = path;
    await phone.press(button);
    await phone.sees("Could not reach the server");
    phone.network.losesAnswersTo = undefined;
  };
  phone.start({ isSignedIn: false });
  await phone.type("Email", email);
  await phone.type("Password", "a-long-password");
  await loseAnswerTo(/sign-up/, "Sign up");
  await phone.press("Sign up");
  await phone.sees("This email already has an account. Sign in instead.");
  await phone.press("Sign in");
  await phone.sees("Sign in to Tuvi");
  await loseAnswerTo(/sign-in/, "Sign in");
  phone.kill();
  phone.start();
  await phone.type("Email", email);
  await phone.press("Continue");
  await phone.sees(`Sent to ${email}`);
  phone.network.losesAnswersTo = /sign-in/;
  await phone.type("Code", await server.codeFor(email));
  await phone.sees("Could not reach the server");
  phone.network.losesAnswersTo = undefined;
  await phone.press("Send another code");
  await phone.sees(`Sent again to ${email}`);
  await phone.type("Code", await server.codeFor(email));
  await phone.sees(/^Otto, /);
});

test("a server at home without https is found by whoever agrees to do without", async ({
  phone,
  baseURL,
}) => {
  phone.start({ isSignedIn: false, kept: { "tuvi.api_base": "http://127.0.0.1:1" } });
  await phone.press(/custom server/i);
  await phone.type("Server", new URL(baseURL ?? "").host);
  await phone.press("Save");
  await phone.sees("Could not reach that server");
  await phone.press(`Try ${baseURL}`);
  await phone.sees("Sign up for Tuvi");
  await phone.sees("Email");
});
