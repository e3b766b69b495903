const MOST_WORDS = 6;

const answers = (words: readonly string[]) =>
  new RegExp(`^¡?(?:${words.join("|")})(?![\\p{L}\\p{N}])`, "iu");

const YES = answers([
  ...["yes", "yeah", "yep", "yup", "ok", "okay", "sure", "do it", "go ahead", "approve"],
  ...["confirmed", "affirmative", "sí", "vale", "okey", "de acuerdo", "adelante", "hazlo"],
  ...["confirmo", "aprobado"],
]);
const NO = answers([
  ...["no", "nope", "nah", "cancel", "stop", "don't", "do not", "reject", "deny", "negative"],
  ...["cancela", "cancelar", "cancélalo", "rechaza", "rechazado", "mejor no", "detente"],
]);

/** What a short answer said aloud decides, where it clearly does. */
export function spokenDecision(text: string): "yes" | "no" | null {
  const said = text.trim();
  if (!said || /[?¿]/.test(said) || said.split(/\s+/).length > MOST_WORDS) return null;
  if (YES.test(said)) return "yes";
  return NO.test(said) ? "no" : null;
}
