import { isValidCpf, maskPersonalData, redactProviderNames } from "./textFilters";

test.each([
  ["a CPF", "Meu CPF é 529.982.247-25.", "Meu CPF é [dado pessoal].", ["cpf"]],
  ["a number like it", "São 529.982.247-26.", "São 529.982.247-26.", []],
  ["an address with an accent", "joão@exemplo.com é meu", "[dado pessoal] é meu", ["email"]],
  ["two addresses", "a@b.co, c@d.co", "[dado pessoal], [dado pessoal]", ["email"]],
  [
    "an address and a telephone",
    "a@b.co ou (11) 98765-4321",
    "[dado pessoal] ou [dado pessoal]",
    ["email", "phone"],
  ],
  ["a CPF with blanks", "É 529 982 247 25", "É [dado pessoal]", ["cpf"]],
  ["a 9 that stands apart", "Liga (11) 9 8765-4321", "Liga [dado pessoal]", ["phone"]],
  ["a mobile number with hyphens", "11-98765-4321", "[dado pessoal]", ["phone"]],
  ["an area with its 0", "(011) 98765-4321", "[dado pessoal]", ["phone"]],
  ["a landline", "+55 11 3456-7890", "[dado pessoal]", ["phone"]],
  ["a sum", "quanto é 1000000000 dividido por 5", "quanto é 1000000000 dividido por 5", []],
  ["years", "Em 2019-2020-2021", "Em 2019-2020-2021", []],
  ["a lesson", "Quanto é 3/4 + 12? @ana", "Quanto é 3/4 + 12? @ana", []],
])("masks %s", (_, text, masked, found) => {
  expect(maskPersonalData(text)).toEqual({ text: masked, found });
});

test("eleven equal digits are no CPF", () => {
  expect(isValidCpf("111.111.111-11")).toBe(false);
});

test.each([
  ["Uso ChatGPT e gpt-4o-mini.", "Uso Tuvi e Tuvi."],
  ["llama-3.1 e Llama", "Tuvi e Tuvi"],
  ["¿Cómo se llama?", "¿Cómo se llama?"],
  ["Llama al 188. Si no, llama 190.", "Llama al 188. Si no, llama 190."],
  ["Claude Monet e Gabriela Mistral", "Claude Monet e Gabriela Mistral"],
  ["Um grokking", "Um grokking"],
])("%s", (text, said) => {
  expect(redactProviderNames(text)).toEqual({ text: said, redacted: said !== text });
});

test("a long text without an end is read in a moment", () => {
  const started = process.cpuUsage();
  for (const piece of ["a", "a@", "1", "(11", "gpt."]) {
    maskPersonalData(piece.repeat(100_000 / piece.length));
    redactProviderNames(piece.repeat(100_000 / piece.length));
  }
  expect(process.cpuUsage(started).user / 1_000).toBeLessThan(2_000);
});
