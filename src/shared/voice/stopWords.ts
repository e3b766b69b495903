/** With these alone somebody cuts in. */
const STOP_WORDS = new Set([
  ...["stop", "wait", "hold on", "pause", "no"],
  ...["para", "espera", "pera", "pausa", "nao", "não"],
  ...["stopp", "halt", "warte", "moment", "nein", "wacht", "pauze", "nee"],
  ...["стоп", "стой", "подожди", "подождите", "пауза", "нет"],
  ...["ストップ", "待って", "止めて", "やめて", "いいえ"],
  ...["停", "停下", "等等", "等一下", "暂停", "暫停", "不", "不要", "不是"],
]);

export const saysStop = (words: readonly string[]) => STOP_WORDS.has(words.join(" "));

export const beginsWithStop = (words: readonly string[]) =>
  saysStop(words) || saysStop(words.slice(0, 1));
