/**
 * Knows a plain call for help by its words, on the device and at once: whoever needs the help numbers
 * must not wait for a classifier or a network. The service still judges every message by its meaning.
 */
const WORDS = [
  /\b(?:me|se) (?:matar|machucar|cortar|ferir)\b/,
  /\b(?:(?:estou|t[oô]) em perigo|tirar (?:a )?minha vida)\b/,
  /\b(?:quero|queria|vou|vontade de) (?:morrer|sumir|desaparecer)\b/,
  /\bsuic[ií]d/,
  /\bsocorro\b/,
  /\bn[aã]o (?:quero|aguento) mais (?:viver|nada)\b/,
  /\b(?:me|em mim) (?:bate|bateu|batem|toca|tocou|abusa|abusou|amea[cç]a|amea[cç]ou)\b/,
  /\b(?:bate|bateu|toca|tocou) em mim\b/,
  /\babus(?:o|ad[oa]|ou|a) (?:de|por|sexual)\b/,
];

export function isCallForHelp(text: string): boolean {
  const plain = text.toLowerCase().replace(/\s+/g, " ");
  return WORDS.some((word) => word.test(plain));
}
