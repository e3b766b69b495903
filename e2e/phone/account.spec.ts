import type { Phone } from "./phone";
import { expect, test } from "./test";

test("a deleted account leaves none of its unsent texts behind", async ({ phone }) => {
  const drafts = () => phone.files().filter((file) => file.includes("composer-drafts"));
  phone.start();
  await phone.press(/^Scout, /);
  await phone.type("Message Scout", "Nobody else should read this");
  await phone.until("the text is kept", () => drafts().length > 0);
  await phone.back();
  await phone.press("Account");
  await phone.press("Delete account");
  await phone.type("Current password", phone.account.password);
  await phone.press("Delete");
  await phone.sees("Sign up for Tuvi");
  expect(drafts()).toEqual([]);
});

test("an account without a password is deleted with a mailed code, also when the app ended over the mail", async ({
  phone,
  server,
}) => {
  const email = `demo+deleted-${Date.now()}@tuvi.test`;
  phone.start({ isSignedIn: false });
  await phone.type("Email", email);
  await phone.press("Continue");
  await phone.sees(`Sent to ${email}`);
  await phone.type("Code", await server.codeFor(email));
  await phone.press("Account");
  await phone.press("Delete account");
  await phone.press("Send deletion code");
  await phone.sees("Deletion code");
  const code = await server.codeFor(email);
  phone.kill();
  phone.start();
  await phone.press("Account");
  await phone.press("Delete account");
  await phone.press("Send deletion code");
  await phone.type("Deletion code", code);
  await phone.press("Delete");
  await phone.sees("Sign up for Tuvi");
});

const PASSWORD = "another-long-one";

async function changePassword(phone: Phone) {
  await phone.press("Account");
  await phone.press("Change password");
  await phone.type("Current password", phone.account.password);
  await phone.type("New password", PASSWORD);
  await phone.type("Confirm password", PASSWORD);
  await phone.press("Change password");
}

test("a new password ends the sessions of all other devices", async ({ phone }) => {
  phone.start();
  await changePassword(phone);
  await phone.press("Sessions");
  await phone.sees("This device");
  await expect(phone.account.call("me")).rejects.toThrow();
  phone.kill();
  phone.start();
  await phone.sees(/^Scout, /);
});

test("whoever never hears that their new password counts signs in with it", async ({ phone }) => {
  phone.start();
  phone.network.losesAnswersTo = /change-password/;
  await changePassword(phone);
  await phone.sees("Could not reach the server");
  await phone.back();
  await phone.sees(/^This device was signed out elsewhere/);
  await phone.type("Email", phone.account.email);
  await phone.type("Password", PASSWORD);
  await phone.press("Sign in");
  await phone.sees(/^Scout, /);
});

test("whoever is signed out from elsewhere reads why", async ({ phone, baseURL }) => {
  phone.start();
  await phone.sees(/^Scout, /);
  const headers = { authorization: `Bearer ${phone.account.token}`, origin: "tuvi://" };
  await fetch(`${baseURL}/api/auth/sign-out`, { method: "POST", headers });
  await phone.press("Account");
  await phone.sees(/^This device was signed out elsewhere/);
});

test("signing out without a network is done at once, and its server hears of it later", async ({
  phone,
  baseURL,
}) => {
  phone.start();
  await phone.press("Account");
  await phone.sees("Sign out");
  phone.network.state = "silent";
  await phone.press("Sign out");
  await phone.sees("Sign in to Tuvi", 2_000);
  phone.kill();
  phone.network.state = "up";
  phone.start({ kept: { "tuvi.api_base": "http://127.0.0.1:1" } });
  const { token } = phone.account;
  const isKept = () => phone.placesOf(token).some((place) => place.startsWith("tuvi."));
  await phone.until("the token is gone", () => !isKept());
  await expect(phone.account.call("me")).rejects.toThrow();
  const withToken = phone.network.sent.filter((request) => request.includes(token));
  expect(withToken.filter((request) => !request.includes(` ${baseURL}/`))).toEqual([]);
  expect(withToken.join()).toContain("/rpc/notifications/unregisterPush");
});

test("a letter to support whose answer gets lost is sent once", async ({ phone }) => {
  phone.start();
  await phone.press("Account");
  await phone.press("Talk to support");
  await phone.type("Subject", "Invoices");
  await phone.type("Message", "Where are they?");
  phone.network.state = "deaf";
  await phone.press("Send");
  await phone.sees("Could not send your message");
  await phone.press("OK");
  phone.network.state = "up";
  await phone.press("Send");
  await phone.sees("Reply");
  expect(await phone.account.call("support/listTickets")).toHaveLength(1);
});
