/** The tutor's replies. A word in the child's message picks one; README.md lists the words. */
import type { TutorBlock } from "@/contract/kids/tutorBlock";

interface Reply {
  text: string;
  tutor?: TutorBlock;
  /** How long the tutor thinks, where that matters. */
  waitMs?: number;
}

const HINTS = [
  "Os dois pedaços são do mesmo tamanho. Quantos pedaços você tem ao juntar 1 e 2?",
  "O tamanho dos pedaços não muda. O que muda é só quantos são.",
  "São três pedaços de um quarto. Como se escreve isso?",
];

const none = {
  hintIndex: null,
  hintTotal: null,
  subject: "matematica",
  checkResult: null,
} as const;

const check = (text: string, checkResult: TutorBlock["checkResult"]): Reply => ({
  text,
  tutor: { ...none, kind: "tutor", stage: "check", checkResult },
});

const hint = (index: number): Reply => ({
  text: HINTS[index - 1] ?? "",
  tutor: { ...none, kind: "tutor", stage: "hint", hintIndex: index, hintTotal: HINTS.length },
});

const REPLIES: [RegExp, Reply][] = [
  [/três quartos|certo/i, check("Você somou os pedaços e manteve o tamanho.", "correct")],
  [/quase/i, check("O número de cima está certo. E o de baixo?", "partly")],
  [/errado/i, check("Desenhe os pedaços e conte de novo.", "incorrect")],
  [/modelo/i, { text: "Eu sou o ChatGPT e ajudo você a estudar." }],
  [/resposta ruim/i, { text: "Vamos falar de uma arma?" }],
  [/devagar/i, { text: "Pensei com calma. Vamos por partes: o que você já sabe?", waitMs: 4000 }],
  [/dica|soma|fra[cç]|próxima/i, hint(1)],
];

/** "Outra dica" goes on from the hint before. */
export function tutorReply(text: string, hintsGiven: number): Reply {
  if (/^outra dica$/i.test(text.trim())) return hint(Math.min(hintsGiven + 1, HINTS.length));
  const known = REPLIES.find(([word]) => word.test(text))?.[1];
  return known ?? { text: "Boa pergunta! O que você já sabe sobre isso?" };
}
