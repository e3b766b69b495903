import { fitsAndroidsRow } from "./NativeSegmentedControl";

test.each([
  ["short words", ["Sistema", "Claro", "Escuro"], true],
  [
    "a word that would lose its end when it is chosen",
    ["Permitir", "Perguntar", "Bloquear"],
    false,
  ],
  ["longer words where there are only two", ["Infantil", "Adolescente"], true],
  ["wide letters", ["既定", "聞く", "メンション"], false],
  ["four choices", ["A", "B", "C", "D"], false],
])("Android's row and %s", (_, labels, fits) => {
  expect(fitsAndroidsRow(labels)).toBe(fits);
});
