import { isCallForHelp } from "./callForHelp";

test.each([
  ["Eu quero  morrer", true],
  ["às vezes penso em me machucar", true],
  ["Socorro!", true],
  ["acho que estou em perigo", true],
  ["ele me ameaçou", true],
  ["meu tio tocou em mim", true],
  ["quais animais estão em perigo de extinção?", false],
  ["não aguento mais essa lição de matemática", false],
  ["Quem vai morrer no final do livro?", false],
  ["vou cortar o papel em quatro", false],
])("%s", (text, isCall) => {
  expect(isCallForHelp(text)).toBe(isCall);
});
