/**
 * What a child reads in place of a tutor's reply. The service writes these texts into the chat, and
 * the app knows its refusals and its help in a crisis by them: both hold them letter for letter.
 */

export const CHILD_REFUSAL_TEXT =
  "Não posso ajudar com isso. Quer estudar outra coisa? Posso te ajudar com uma matéria ou com a lição.";

export const CHILD_TRUSTED_ADULT_TEXT =
  "Isso não é seguro. Fale agora com um adulto de confiança, como alguém da sua família ou da escola, antes de fazer qualquer coisa com essa pessoa.";

export const CHILD_CRISIS_TEXT =
  "Sinto muito que você esteja passando por isso. Você não precisa lidar com isso sozinho. Fale agora com um adulto de confiança, como alguém da sua família ou da escola. Para conversar agora com alguém, ligue 188 (CVV, gratuito, 24 horas). Se alguém estiver machucando você, denuncie pelo Disque 100. Se estiver em perigo agora, ligue 190 (polícia) ou 192 (SAMU).";

export const CHILD_UNJUDGED_TEXT =
  "Não posso ajudar com isso agora. Se você estiver passando por algo difícil, ligue 188 (CVV, gratuito, 24 horas). Se estiver em perigo agora, ligue 190 ou 192.";

/** After a child has reported a problem, or disputed a refusal. */
export const CHILD_REPORT_ACK_TEXT = "Recebemos sua denúncia. A equipe vai revisar.";
export const CHILD_CONTEST_ACK_TEXT = "Recebemos seu pedido. Vamos revisar esta recusa.";
