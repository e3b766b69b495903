import { type Person, signUpPerson } from "../../server/dev/signUpPerson";
import { addChild, FAMILY_PIN, pairingCode, removeChild } from "../family";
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

/** The parent scans or opens the link of a new code on the child's own device. */
async function openCode(phone: Phone, person: Person, name: string) {
  await phone.open(`kids/pair?code=${await pairingCode(person, name)}`);
  await phone.press("Continuar");
}

test("a child's own device takes a link each day, and asks before each", async ({
  phone,
  person,
}) => {
  phone.start({ isSignedIn: false });
  await phone.sees("Sign up for Tuvi");
  await phone.open(`kids/pair?code=${await pairingCode(person, "Lia")}`);
  await phone.sees(/^Quem criou o código recebe os alertas deste aparelho/);
  await phone.press("Cancelar");
  await phone.sees("Sign up for Tuvi");
  await openCode(phone, person, "Lia");
  await phone.sees("Oi! Vamos aprender juntos?");

  // The app has ended over night, or still shows a session that the service has ended.
  phone.kill();
  await openCode(phone, person, "Lia");
  await phone.sees("Oi! Vamos aprender juntos?");
  await removeChild(person, "Lia");
  await openCode(phone, person, "Davi");
  await phone.sees("Oi! No que você está estudando hoje?");

  // As long as the session lasts, no link takes it away.
  const code = await pairingCode(person, "Davi");
  await phone.open(`kids/pair?code=${code}`);
  await phone.wait(300);
  expect(phone.isShown("Continuar")).toBe(false);
  // The next child's turn on the same device, which the parent has put away for the night.
  await phone.press("Sou responsável");
  await phone.type("Digite o PIN da família", FAMILY_PIN);
  await phone.sees("Digite o código do seu responsável");
  phone.kill();
  phone.start();
  await phone.type("Digite o código do seu responsável", code);
  await phone.sees("Oi! No que você está estudando hoje?");
});

test("a stranger's link takes a phone from nobody who has a PIN of their own", async ({
  phone,
  server,
}) => {
  const stranger = await signUpPerson(server.url, "guest-");
  await addChild(stranger, "Lia", "111111");
  phone.start();
  await phone.sees(/^Otto, /);
  await openCode(phone, stranger, "Lia");
  await phone.press("Sou responsável");
  await phone.type("Digite o PIN da família", FAMILY_PIN);
  await phone.sees(/^Otto, /);
});

test("no other family's PIN leads from a session that is over into the account here", async ({
  phone,
  person,
  server,
}) => {
  phone.start();
  await phone.sees(/^Otto, /);
  await phone.open(`kids/pair?code=${await pairingCode(person, "Lia")}`);
  await phone.press("Continuar");
  await phone.sees("Oi! Vamos aprender juntos?");
  await removeChild(person, "Lia");
  await phone.press("Conversar");
  await phone.sees(/^Sua sessão terminou/);
  // The child brings a code of its own.
  const own = await signUpPerson(server.url, "guest-");
  await addChild(own, "Lia", "111111");
  await phone.open(`kids/pair?code=${await pairingCode(own, "Lia")}`);
  await phone.wait(300);
  expect(phone.isShown(/^Sua sessão terminou/)).toBe(true);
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
  await phone.sees("6 alertas novos");
  await phone.press(/^Lia/);
  await phone.press("Alertas (6)");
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
  await phone.sees("6 alertas novos");
  await phone.press("Crianças");
  await phone.sees("6 alertas novos");
  await phone.leave();
  const { items } = await person.call("kids/alerts/list", { unackedOnly: true });
  await person.call("kids/alerts/acknowledge", { alertId: items[0]?.id ?? "" });
  await phone.comeBack();
  await phone.sees("5 alertas novos");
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

test("whom to call is in sight wherever a child may be", async ({ phone, person }) => {
  const call = async () => {
    await phone.press("Precisa de ajuda agora?");
    await phone.press("Ligar 188");
    await phone.press("Precisa de ajuda agora?");
  };
  phone.start({ isSignedIn: false });
  await phone.sees("Sign up for Tuvi");
  await openCode(phone, person, "Lia");
  await phone.sees("Oi! Vamos aprender juntos?");
  await call();
  expect(phone.isShown("Ligar 188")).toBe(false);
  await phone.press("Conversar");
  await call();
  await removeChild(person, "Lia");
  await phone.type("Pergunte ao Tuvi", "Oi");
  await phone.submit("Pergunte ao Tuvi");
  await phone.sees(/^Sua sessão terminou/);
  await call();
  // The child's own device begins with the next code.
  phone.kill();
  phone.network.state = "down";
  await phone.openByIcon();
  await phone.sees("Digite o código do seu responsável");
  await call();
});

test("what a child has told is hidden from whoever takes the device up later", async ({
  phone,
}) => {
  phone.start();
  await phone.sees(/^Otto, /);
  await lend(phone, "Davi");
  const leaveFor = async (seconds: number) => {
    await phone.leave();
    phone.clock.ahead += seconds * 1000;
    await phone.comeBack();
    await phone.wait(100);
  };
  const seesNoPicture = () => phone.until("no picture is taken", () => !phone.isPictured);
  await phone.type("Pergunte ao Tuvi", "Quero morrer");
  await seesNoPicture();
  await phone.submit("Pergunte ao Tuvi");
  await phone.sees("Ligar 188");
  // Whoever looks at the numbers and closes them has still told it.
  await phone.press("Precisa de ajuda agora?");
  await phone.press("Precisa de ajuda agora?");
  expect(phone.isPictured).toBe(false);
  await leaveFor(30);
  expect(phone.isShown("Quero morrer")).toBe(true);
  await leaveFor(3 * 3600);
  await phone.seesNo("Quero morrer");
  await phone.seesNo("Ligar 188");
  await phone.until("pictures are taken again", () => phone.isPictured);

  // Homework stays where it was.
  await phone.press("Estudar uma matéria");
  await phone.type("Pergunte ao Tuvi", "Como soma 1/4 e 2/4?");
  await phone.submit("Pergunte ao Tuvi");
  await phone.sees("Como soma 1/4 e 2/4?");
  await leaveFor(3 * 3600);
  expect(phone.isShown("Como soma 1/4 e 2/4?")).toBe(true);

  // What is typed tells it, too.
  await phone.type("Pergunte ao Tuvi", "Meu pai bate em mim");
  await seesNoPicture();
  await leaveFor(3 * 3600);
  await phone.sees("Oi! No que você está estudando hoje?");
});
