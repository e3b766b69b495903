import { expect, test } from "./test";

test("a child who gets the phone sees none of the parent's notices", async ({ phone }) => {
  phone.start();
  await phone.sees(/^Otto, /);
  phone.notices.push("Nora");
  await phone.open("kids");
  await phone.press(/^Lia/);
  await phone.press("Entrar como Lia");
  await phone.type("Digite o PIN da família", "246810");
  await phone.sees("Oi! Vamos aprender juntos?");
  expect(phone.notices).toEqual([]);
});
