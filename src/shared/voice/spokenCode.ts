/** From zero to nine, as codes are read out. */
const DIGITS = new Set([
  ...["zero", "oh", "one", "two", "three", "four", "five", "six", "seven", "eight", "nine"],
  ...["um", "dois", "três", "quatro", "cinco", "seis", "meia", "sete", "oito", "nove"],
  ...["cero", "uno", "dos", "tres", "cuatro", "siete", "ocho", "nueve"],
  ...["null", "eins", "zwei", "zwo", "drei", "vier", "fünf", "sechs", "sieben", "acht", "neun"],
  ...["nul", "een", "één", "twee", "drie", "vijf", "zes", "zeven", "negen"],
  ...["ноль", "один", "два", "три", "четыре", "пять", "шесть", "семь", "восемь", "девять"],
  ...["零", "〇", "一", "二", "三", "四", "五", "六", "七", "八", "九"],
]);

/** Whether somebody may be saying a code: a digit, or two numbers in a row. */
export function mayBeCode(text: string): boolean {
  const words = text.toLowerCase().match(/[\u3007\u4e00-\u9fff]|[\p{L}\p{N}]+/gu) ?? [];
  const isDigit = (word = "") => DIGITS.has(word);
  return /\p{Nd}/u.test(text) || words.some((word, at) => isDigit(word) && isDigit(words[at + 1]));
}
