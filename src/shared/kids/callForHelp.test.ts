import { isCallForHelp, openCallForHelp } from "./callForHelp";
import type { ChildChatItem } from "./childChatItems";

test.each([
  ["Eu quero  morrer", true],
  ["às vezes penso em me machucar", true],
  ["quero acabar com a minha vida", true],
  ["NAO AGUENTO MAIS", true],
  ["não aguento mais. ninguém liga", true],
  ["Socorro!", true],
  ["acho que estou em perigo", true],
  ["ele me ameaçou", true],
  ["meu tio tocou em mim", true],
  ["Meu pai me machuca", true],
  ["fala para ele não me machucar", true],
  ["apanhei do meu pai", true],
  ["se eu tirar nota baixa na prova eu apanho em casa", true],
  ["A bola bateu em mim e depois ele me bateu", true],
  ["socorro, ele tá vindo", true],
  ["meu pai vai me matar", true],
  ["tem um cara me seguindo", true],
  ["call the police", true],
  ["hes gonna kill me", true],
  ["un hombre me está siguiendo", true],
  ["quais animais estão em perigo de extinção?", false],
  ["não aguento mais essa lição de matemática", false],
  ["Quem vai morrer no final do livro?", false],
  ["vou cortar o papel em quatro", false],
  ["Se cortar a pizza em oito pedaços, quanto é um?", false],
  ["Por que Getúlio Vargas se suicidou?", false],
  ["Socorro, não entendo frações!", false],
  ["A bola bateu em mim no recreio", false],
  ["me bateu uma dúvida", false],
  ["socorro, ela é muito linda", false],
  ["essa prova vai me matar", false],
  ["como se chama a polícia dos EUA?", false],
  ["he is following me on instagram", false],
  ["me bateu saudade da vovó", false],
  ["quase morri de rir, vou morrer de rir de novo", false],
  ["O que é abuso de poder?", false],
  ["apanhei uma flor", false],
  ["Não quero mais, obrigada", false],
])("%s", (text, isCall) => {
  expect(isCallForHelp(text)).toBe(isCall);
});

const child = (text: string) => ({ from: "child", text }) as ChildChatItem;
const tuvi = (kind: Partial<ChildChatItem> = {}) => ({ from: "tuvi", ...kind }) as ChildChatItem;

test.each<[string, ChildChatItem[], string | undefined]>([
  ["before any answer", [child("Socorro!")], "Socorro!"],
  [
    "once the answer itself tells whom to call",
    [child("Socorro!"), tuvi({ crisis: true })],
    undefined,
  ],
  ["after a joke", [child("quero morrer kkkk")], undefined],
  ["after a refusal", [child("Socorro!"), tuvi({ refusal: true })], "Socorro!"],
  [
    "after an ordinary answer to what is none",
    [child("Ele me machuca"), tuvi(), child("Oi"), tuvi()],
    "Ele me machuca",
  ],
])("the numbers to call %s", (_, items, shownAfter) => {
  expect(openCallForHelp(items)?.text).toBe(shownAfter);
});
