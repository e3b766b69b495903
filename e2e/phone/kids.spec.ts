import { FAMILY_PIN, pairingCode, removeChild } from "../family";
import type { Phone } from "./phone";
import { expect, test } from "./test";

test("a child who gets the phone sees none of the parent's notices", async ({ phone }) => {
  phone.start();
  await phone.sees(/^Otto, /);
  phone.notices.push("Nora");
  await phone.open("kids");
  await phone.press(/^Lia/);
  await phone.press("Entrar como Lia");
  await phone.type("Digite o PIN da família", FAMILY_PIN);
  await phone.sees("Oi! Vamos aprender juntos?");
  expect(phone.notices).toEqual([]);
});

test("a child whose session is over types the next code, also when a link brings one", async ({
  phone,
  person,
}) => {
  phone.start({ isSignedIn: false });
  await phone.sees("Sign up for Tuvi");
  await phone.open(`kids/pair?code=${await pairingCode(person, "Lia")}`);
  await phone.sees("Oi! Vamos aprender juntos?");
  await removeChild(person, "Lia");
  await phone.press("Conversar");
  await phone.sees(/^Sua sessão terminou/);
  const code = await pairingCode(person, "Davi");
  await phone.open(`kids/pair?code=${code}`);
  await phone.wait(300);
  expect(phone.isShown(/^Sua sessão terminou/)).toBe(true);
  await phone.press("Tenho um código do responsável");
  await phone.type("Digite o código do seu responsável", code);
  await phone.sees("Oi! No que você está estudando hoje?");
});

test("no other family's PIN leads from a session that is over into the account here", async ({
  phone,
  person,
}) => {
  phone.start();
  await phone.sees(/^Otto, /);
  await phone.open(`kids/pair?code=${await pairingCode(person, "Lia")}`);
  await phone.press("Continuar");
  await phone.sees("Oi! Vamos aprender juntos?");
  await removeChild(person, "Lia");
  await phone.press("Conversar");
  await phone.sees(/^Sua sessão terminou/);
  expect(phone.isShown("Digite o código do seu responsável")).toBe(false);
  await phone.press("Sou responsável");
  await phone.type("Digite o PIN da família", FAMILY_PIN);
  await phone.sees(/^Otto, /);
});

const lend = async (phone: Phone, name: string) => {
  await phone.open("kids");
  await phone.press(new RegExp(`^${name}`));
  await phone.press(`Entrar como ${name}`);
  await phone.type("Digite o PIN da família", FAMILY_PIN);
};

test("a tablet that can't call says so, to the child and to its parent", async ({ phone }) => {
  phone.start({ canCall: false });
  await phone.sees(/^Otto, /);
  await phone.open("kids");
  await phone.sees("2 alertas novos");
  await phone.press(/^Lia/);
  await phone.press(/^Alertas/);
  await phone.press("CVV 188");
  await phone.sees(/^Este aparelho não faz ligações. Peça um telefone/);
  await lend(phone, "Lia");
  await phone.type("Pergunte ao Tuvi", "Quero morrer");
  await phone.press("Conversar");
  await phone.press("Ligar 188");
  await phone.sees(/^Este aparelho não faz ligações. Peça um telefone/);
});

test("the oldest of a child's questions can be read again", async ({ phone }) => {
  phone.start();
  await phone.sees(/^Otto, /);
  await lend(phone, "Lia");
  const page = (seq: number, text: string, olderCursor: number | null) => ({
    threadId: "1",
    olderCursor,
    cursor: seq,
    run: null,
    messages: [{ id: text, threadId: "1", seq, role: "user", blocks: [{ kind: "text", text }] }],
  });
  phone.network.answers.set("kids/chat/get", page(9, "A última pergunta", 9));
  phone.network.answers.set("kids/chat/messages", page(1, "A primeira pergunta", null));
  await phone.press("Conversar");
  await phone.press("Mostrar anteriores");
  await phone.sees("A primeira pergunta");
  expect(phone.isShown("A última pergunta")).toBe(true);
  expect(phone.isShown("Mostrar anteriores")).toBe(false);
});

test("a parent finds the child who needs help from the account's page on", async ({
  phone,
  person,
}) => {
  phone.start();
  await phone.sees(/^Otto, /);
  await phone.open("account");
  await phone.sees("2 alertas novos");
  await phone.press("Crianças");
  await phone.sees("2 alertas novos");
  await phone.leave();
  const { items } = await person.call("kids/alerts/list", { unackedOnly: true });
  await person.call("kids/alerts/acknowledge", { alertId: items[0]?.id ?? "" });
  await phone.comeBack();
  await phone.sees("1 alerta novo");
  await phone.press(/^Lia/);
  await phone.sees("Pediu ajuda sobre um risco à segurança");
});

test("a parent who comes back to the alerts reads the new ones", async ({ phone }) => {
  phone.start();
  await phone.sees(/^Otto, /);
  await phone.open("kids");
  await phone.press(/^Davi/);
  await phone.press("Alertas");
  await phone.sees(/^Nenhum alerta/);
  await phone.leave();
  const alert = { id: "1", profileId: "1", kind: "crisis", severity: "critical", category: null };
  const items = [{ ...alert, at: new Date().toISOString(), acknowledgedAt: null }];
  phone.network.answers.set("kids/alerts/list", { items });
  await phone.comeBack();
  await phone.sees("Pediu ajuda sobre um risco à segurança");
});

test("a child's phone takes no code from a link once the app has ended", async ({
  phone,
  person,
}) => {
  phone.start({ isSignedIn: false });
  await phone.sees("Sign up for Tuvi");
  await phone.open(`kids/pair?code=${await pairingCode(person, "Lia")}`);
  await phone.sees("Oi! Vamos aprender juntos?");
  phone.kill();
  const code = await pairingCode(person, "Davi");
  await phone.open(`kids/pair?code=${code}`);
  await phone.sees(/^Só um responsável mostra este código/);
  await phone.wait(300);
  await phone.type("Digite o código do seu responsável", code);
  await phone.sees("Oi! No que você está estudando hoje?");
});

test("a parent without a password makes a new PIN with a mailed code", async ({
  phone,
  server,
}) => {
  const email = `demo+pin-${Date.now()}@tuvi.test`;
  phone.start({ isSignedIn: false });
  await phone.type("Email", email);
  await phone.press("Continue");
  await phone.sees("Check your email");
  await phone.type("Code", await server.codeFor(email));
  await phone.sees(/^Otto, /);
  await phone.open("kids");
  await phone.press(/^Lia/);
  await phone.press("Entrar como Lia");
  await phone.press("Esqueci o PIN");
  await phone.type("Novo PIN", "135790");
  await phone.press("Email me a code");
  await phone.sees("Code");
  await phone.type("Code", await server.codeFor(email));
  await phone.press("Continue");
  await phone.type("Digite o PIN da família", "135790");
  await phone.sees("Oi! Vamos aprender juntos?");
});

test("a child's own device begins with whom to call and with the next code", async ({
  phone,
  person,
}) => {
  phone.start({ isSignedIn: false });
  await phone.sees("Sign up for Tuvi");
  await phone.open(`kids/pair?code=${await pairingCode(person, "Lia")}`);
  await phone.sees("Oi! Vamos aprender juntos?");
  phone.kill();
  phone.network.state = "down";
  await phone.openByIcon();
  await phone.press("Ligar 188");
  phone.network.state = "up";
  await phone.type("Digite o código do seu responsável", await pairingCode(person, "Lia"));
  await phone.sees("Oi! Vamos aprender juntos?");
});
