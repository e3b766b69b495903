/** Ways in that lead out of the app and back. Phones with little memory end it meanwhile. */
import { FAMILY_PIN } from "../family";
import { signInThere } from "./signInThere";
import { test } from "./test";

const SECURE_SERVER = "https://localhost:3444";

test("the code from a mail brings somebody in after the app has ended", async ({
  phone,
  baseURL,
}) => {
  const email = `demo+mail-${Date.now()}@tuvi.test`;
  phone.start({ isSignedIn: false });
  await phone.type("Name", "Ana");
  await phone.type("Email", email);
  await phone.press("Continue");
  await phone.sees("Check your email");
  await phone.leave();
  phone.kill();
  phone.start();
  const mailed = await fetch(`${baseURL}/dev/code?to=${encodeURIComponent(email)}`);
  await phone.type("Code", await mailed.text());
  await phone.sees(/^Otto, /);
});

test.describe("signing up at another service", () => {
  // The server makes its certificate itself.
  test.beforeAll(() => {
    process.env.NODE_TLS_REJECT_UNAUTHORIZED = "0";
  });
  test.afterAll(() => {
    delete process.env.NODE_TLS_REJECT_UNAUTHORIZED;
  });

  for (const when of ["the app has ended", "somebody has looked into the app"]) {
    test(`brings them in when ${when} meanwhile`, async ({ phone }) => {
      const email = `demo+elsewhere-${Date.now()}@tuvi.test`;
      phone.start({ isSignedIn: false, kept: { "tuvi.api_base": SECURE_SERVER } });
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
  }) => {
    const email = `demo+child-${Date.now()}@tuvi.test`;
    const kept = { "tuvi.api_base": SECURE_SERVER, "tuvi.family_lock": "open" };
    phone.start({ isSignedIn: false, kept });
    await phone.press("Continue with Google");
    const page = await phone.browses();
    phone.kill();
    phone.start({ link: await signInThere(page, email) });
    await phone.press("Sign in");
    await phone.type("Digite o PIN da família", FAMILY_PIN);
    await phone.sees(/^Otto, /);
  });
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
