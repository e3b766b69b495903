/** A child has had the phone, and the app has ended: nobody sees the account before the family PIN. */
import { signUpPerson } from "../../server/dev/signUpPerson";
import type { TestServer } from "../../server/dev/startServer";
import { addChild, FAMILY_PIN, pairingCode, removeChild } from "../family";
import type { Phone } from "./phone";
import { expect, test } from "./test";

const PIN = "Digite o PIN da família";
const LOCKED = "Uma criança usou este aparelho. O PIN abre a sua conta de novo.";

async function lend(phone: Phone) {
  await phone.sees(/^Otto, /);
  await phone.open("kids");
  await phone.press(/^Davi/);
  await phone.press("Entrar como Davi");
  await phone.type(PIN, FAMILY_PIN);
  await phone.sees("Oi! No que você está estudando hoje?");
}

/** Names of the demo's bots, groups and pages of the account. */
const ACCOUNT = /Nora|Otto|Ines|Launch team|Account|Message|Demo|Share/;

async function seesOnlyThePin(phone: Phone) {
  const look = () => {
    expect(phone.texts().filter((text) => ACCOUNT.test(text))).toEqual([]);
    return phone.isShown(LOCKED);
  };
  await phone.until("the PIN is asked for", look);
  await phone.wait(200);
  look();
  expect(phone.screens()).toEqual(["kids-child"]);
}

const ENDS: [string, (phone: Phone) => Promise<unknown>][] = [
  ["without a warning", async (phone) => phone.kill()],
  [
    "behind the camera",
    async (phone) => {
      await phone.press("Enviar foto da lição");
      await phone.leave();
      phone.kill();
    },
  ],
  [
    "in the background, days ago",
    async (phone) => {
      await phone.leave();
      phone.kill();
      phone.clock.ahead += 3 * 86_400_000;
    },
  ],
  ["as the child swipes it away", async (phone) => phone.swipeAway()],
  [
    "as its code begins anew",
    async (phone) => {
      phone.reload();
      await phone.sees(LOCKED);
    },
  ],
  [
    "after its code was begun to send what waits",
    async (phone) => {
      phone.kill();
      phone.start({ hasWindow: false });
      await phone.wait(300);
      await phone.comeBack();
    },
  ],
  [
    "once more while it asks for the PIN",
    async (phone) => {
      phone.kill();
      phone.start();
      await phone.sees(PIN);
      await phone.back();
      phone.kill();
    },
  ],
  [
    "after the child's session",
    async (phone) => {
      await removeChild(phone.account, "Davi");
      await phone.press("Estudar uma matéria");
      await phone.sees(/^Sua sessão terminou/);
      await addChild(phone.account, "Davi");
      phone.kill();
    },
  ],
  [
    "where there is no network",
    async (phone) => {
      phone.network.state = "down";
      phone.kill();
    },
  ],
  [
    "while a wrong PIN is typed",
    async (phone) => {
      await phone.press("Sou responsável");
      await phone.type(PIN, "111111");
      phone.kill();
    },
  ],
];

const OPENINGS: [string, (phone: Phone) => Promise<unknown>][] = [
  ["the icon", async (phone) => phone.openByIcon()],
  ["a notice", (phone) => phone.tapNotice("Nora")],
  ["a link", (phone) => phone.open("account")],
  ["a share", (phone) => phone.shareInto("https://example.com")],
];

for (const [how, end] of ENDS) {
  test(`the app ends ${how}, and nothing opens the account but the PIN`, async ({ phone }) => {
    phone.start();
    for (const [opening, open] of OPENINGS) {
      await test.step(opening, async () => {
        await lend(phone);
        await end(phone);
        await open(phone);
        await seesOnlyThePin(phone);
        phone.network.state = "up";
        await phone.type(PIN, FAMILY_PIN);
        await phone.sees(opening === "a share" ? "Share to" : /^Otto, /);
      });
    }
  });
}

/** Signs out at the page that asks for the PIN, which a child can do as well. */
async function signOut(phone: Phone) {
  await phone.press("Esqueci o PIN");
  await phone.press("Sair da conta");
  await phone.sees("Sign in to Tuvi");
}

async function signOutInApp(phone: Phone) {
  await phone.press("Account");
  // Two ends of a session at once count as one.
  await phone.wait(1500);
  await phone.press("Sign out");
  await phone.sees("Sign in to Tuvi");
}

async function signInByMail(phone: Phone, server: TestServer, email: string) {
  await phone.type("Email", email);
  await phone.press("Continue");
  await phone.sees("Check your email");
  await phone.type("Code", await server.codeFor(email));
}

test("a child who holds the parent's mailbox gets no further than the PIN", async ({
  phone,
  person,
  server,
}) => {
  phone.start();
  await lend(phone);
  phone.kill();
  phone.start();

  // With an account and a PIN of its own, the child comes in. That opens nobody else's account.
  const own = await signUpPerson(server.url, "guest-");
  await addChild(own, "Davi", "111111");
  await signOut(phone);
  await signInByMail(phone, server, own.email);
  await phone.type(PIN, "111111");
  await phone.press("Continue");
  await signOutInApp(phone);
  await signInByMail(phone, server, person.email);
  await seesOnlyThePin(phone);
  phone.kill();
  phone.start();
  await seesOnlyThePin(phone);

  await phone.type(PIN, FAMILY_PIN);
  await phone.sees(/^Otto, /);
});

const PIN_PAGES: [string, (phone: Phone) => Promise<unknown>][] = [
  ["over the child's screen", (phone) => phone.press("Sou responsável")],
  [
    "once the app has ended",
    async (phone) => {
      phone.kill();
      phone.start();
    },
  ],
];

for (const [where, ask] of PIN_PAGES) {
  test(`a parent who has forgotten the PIN makes a new one with the password ${where}`, async ({
    phone,
    person,
  }) => {
    phone.start();
    await lend(phone);
    await ask(phone);
    // The child uses up all tries.
    while (!phone.isShown(/^Muitas tentativas/)) await phone.type(PIN, "111111");
    await phone.press("Esqueci o PIN");
    await phone.type("Senha da sua conta", "wrong");
    await phone.type(PIN, "135790");
    await phone.sees("Senha incorreta.");
    await phone.type("Senha da sua conta", person.password);
    await phone.type(PIN, "135790");
    await phone.until("the PIN is asked for", () => !phone.isShown("Senha da sua conta"));
    await phone.type(PIN, "135790");
    await phone.sees(/^Otto, /);
    phone.kill();
    phone.start();
    await phone.sees(/^Otto, /);
  });
}

test("without a network the page says why it can't ask, and whom to call", async ({ phone }) => {
  phone.start();
  await lend(phone);
  phone.kill();
  phone.network.state = "down";
  phone.start();
  await phone.sees("Sem conexão, não dá para conferir o PIN.");
  await phone.press("Precisa de ajuda agora?");
  await phone.press("Ligar 188");
  await phone.type(PIN, FAMILY_PIN);
  await seesOnlyThePin(phone);
  phone.network.state = "up";
  await phone.type(PIN, FAMILY_PIN);
  await phone.sees(/^Otto, /);
});

test("a parent who has taken the phone back is asked for no PIN at later sign-ins", async ({
  phone,
  person,
  server,
}) => {
  phone.start();
  await lend(phone);
  await phone.press("Sou responsável");
  await phone.type(PIN, FAMILY_PIN);
  await phone.sees(/^Otto, /);
  await signOutInApp(phone);
  await phone.sees("Show password");
  await signInByMail(phone, server, person.email);
  await lend(phone);
  phone.kill();
  phone.start();
  await signOut(phone);
  // With the password that the phone fills in, a child would make a new PIN.
  await phone.sees("Password");
  expect(phone.isShown("Show password")).toBe(false);
  await signInByMail(phone, server, person.email);
  await phone.type(PIN, FAMILY_PIN);
  await phone.sees(/^Otto, /);
  await signOutInApp(phone);
  await signInByMail(phone, server, person.email);
  await phone.sees(/^Otto, /);
});

test("an account without a PIN signs in again", async ({ phone, person, server }) => {
  const other = await signUpPerson(server.url, "guest-");
  phone.start({ kept: { "tuvi.session_token": other.token } });
  await phone.sees("Account");
  await phone.open(`kids/pair?code=${await pairingCode(person, "Davi")}`);
  await phone.press("Continuar");
  await phone.sees("Oi! No que você está estudando hoje?");
  phone.kill();
  phone.start();
  await phone.press("Entrar de novo");
  await signInByMail(phone, server, other.email);
  await phone.press("Continue");
  await phone.sees("Account");
});

const REFUSALS: [string, (phone: Phone) => Promise<unknown>][] = [
  [
    "behind the lock",
    async (phone) => {
      phone.kill();
      phone.start();
    },
  ],
  [
    "while a child has it",
    async (phone) => {
      await phone.press("Sou responsável");
      // Only the second one meets an app that knows.
      await phone.type(PIN, "111111");
      await phone.sees("PIN incorreto.");
      await phone.type(PIN, FAMILY_PIN);
    },
  ],
];

const signOutElsewhere = ({ account }: Phone, server = "") =>
  fetch(`${server}/api/auth/sign-out`, {
    method: "POST",
    headers: { origin: "tuvi://", authorization: `Bearer ${account.token}` },
  });

test("a child on a lent phone that was signed out elsewhere may type its next code", async ({
  phone,
  person,
  baseURL,
}) => {
  phone.start();
  await lend(phone);
  await removeChild(person, "Davi");
  await signOutElsewhere(phone, baseURL);
  await phone.press("Sou responsável");
  await phone.type(PIN, FAMILY_PIN);
  await phone.press("Cancelar");
  await phone.press("Tenho um código do responsável");
  await phone.sees("Digite o código do seu responsável");
  await phone.wait(500);
  expect(phone.screens()).toEqual(["kids-pair"]);
});

for (const [when, refuse] of REFUSALS) {
  test(`a lent phone that was signed out elsewhere ${when} begins with the sign-in`, async ({
    phone,
    baseURL,
  }) => {
    phone.start();
    await lend(phone);
    await signOutElsewhere(phone, baseURL);
    await refuse(phone);
    await phone.sees("Sign in to Tuvi");
    phone.kill();
    phone.start();
    await phone.sees("Sign up for Tuvi");
  });
}
