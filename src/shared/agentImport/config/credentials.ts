/** Finds live credentials in texts by the forms that well-known services give their keys. */

interface TokenShape {
  pattern: RegExp;
  /** Words can have this form too: only a first group that looks random counts. */
  mustBeRandom?: boolean;
}

const SHAPES: readonly TokenShape[] = [
  // OpenAI, Anthropic, OpenRouter
  {
    pattern: /(?<![\w-])sk-(?:ant-(?:api\d{2}-)?|or-v1-|proj-)?([A-Za-z0-9_-]{20,})/g,
    mustBeRandom: true,
  },
  // GitHub
  { pattern: /\bgh[pousr]_[A-Za-z0-9]{36,}/g },
  { pattern: /\bgithub_pat_[A-Za-z0-9_]{22,}/g },
  // Slack
  { pattern: /\bxox[abeprs]-[A-Za-z0-9-]{10,}/g },
  // Amazon Web Services
  { pattern: /\b(?:AKIA|ASIA)[A-Z0-9]{16}\b/g },
  // Google
  { pattern: /\bAIza[\w-]{35}(?![\w-])/g },
  // GitLab
  { pattern: /\bglpat-[\w-]{20,}/g },
  // Hugging Face
  { pattern: /\bhf_[A-Za-z0-9]{30,}/g },
  // Stripe
  { pattern: /\b[rs]k_live_[A-Za-z0-9]{20,}/g },
  { pattern: /-----BEGIN [A-Z0-9 ]*PRIVATE KEY-----/g },
  { pattern: /\bbearer\s+([A-Za-z0-9._~+/-]{24,}=*)/gi, mustBeRandom: true },
];

export function looksLikeCredential(text: string): boolean {
  return SHAPES.some(({ pattern, mustBeRandom }) => {
    for (const [, token = ""] of text.matchAll(pattern)) {
      if (!mustBeRandom || looksRandom(token)) return true;
    }
    return false;
  });
}

const looksRandom = (token: string) =>
  /[A-Za-z]/.test(token) && /\d/.test(token) && new Set(token).size > 4;
