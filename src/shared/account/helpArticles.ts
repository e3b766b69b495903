/** Short answers to what people ask first. They speak English or Portuguese, as the help team does. */

export type HelpLocale = "pt-BR" | "en";

/**
 * Both records need an entry for every `HelpLocale`, so a new locale doesn't compile until each
 * article has a title and a body in it.
 */
interface HelpArticle {
  /**
   * The same in both languages, unlike the title, so it can name an article whatever the reader's
   * locale is.
   */
  id: string;
  title: Record<HelpLocale, string>;
  /**
   * Plain text without markup. The compiler sees only that both languages are there, not that they
   * say the same: change them together.
   */
  body: Record<HelpLocale, string>;
}

/**
 * Turns any language tag into one that the articles have, so a lookup with the result always finds
 * a text. Only the beginning counts, in either case: "pt-PT" and "PT" give "pt-BR", while "fr"
 * gives "en".
 */
export const helpLocale = (locale: string): HelpLocale =>
  locale.toLowerCase().startsWith("pt") ? "pt-BR" : "en";

/**
 * `readonly` keeps the list from being extended or reordered through this name, but the fields of
 * an article are not protected. The texts describe what the app offers, such as passkeys, the
 * export of data and the deletion of the account, so they have to change along with those
 * features.
 */
export const HELP_ARTICLES: readonly HelpArticle[] = [
  {
    id: "getting-started",
    title: { en: "Getting started", "pt-BR": "Primeiros passos" },
    body: {
      en: "Create an account with your email and a password or code, or with a passkey. Then tell your bot in its chat what to do. It works on its own computer and shows you each step.",
      "pt-BR":
        "Crie uma conta com seu e-mail e uma senha ou um código, ou com uma chave de acesso. Depois, diga ao seu Tuvi na conversa o que fazer. Ele trabalha no próprio computador e mostra cada passo.",
    },
  },
  {
    id: "computer",
    title: { en: "Tuvi's computer", "pt-BR": "O computador do Tuvi" },
    body: {
      en: "Your bot works on a computer in the cloud. You can watch its screen live, and take over whenever you like.",
      "pt-BR":
        "Seu Tuvi trabalha em um computador na nuvem. Você pode ver a tela ao vivo e assumir o controle quando quiser.",
    },
  },
  {
    id: "account-and-data",
    title: { en: "Account, data and deletion", "pt-BR": "Conta, dados e exclusão" },
    body: {
      en: "In Settings you change your name and password, add passkeys, see where you are signed in and sign out there, and export your data. You can delete your account there, too. That can't be undone.",
      "pt-BR":
        "Em Configurações, você muda seu nome e sua senha, adiciona chaves de acesso, vê e encerra sessões e exporta seus dados. Lá também é possível excluir a conta. Não é possível desfazer.",
    },
  },
  {
    id: "contact",
    title: { en: "Contact support", "pt-BR": "Falar com o suporte" },
    body: {
      en: "Write to us under Help and follow our answers there. Where WhatsApp or email is listed, you can reach us that way as well.",
      "pt-BR":
        "Escreva para nós em Ajuda e acompanhe as respostas lá. Quando houver WhatsApp ou e-mail na lista, você também pode falar conosco por eles.",
    },
  },
];
