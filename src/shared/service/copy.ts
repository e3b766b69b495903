/** Says the service's messages in Portuguese to those who asked for it. All others read English. */
import { NOTICE_BODIES, NOTICE_TITLE_ENDINGS, SERVER_COPY } from "./copyTable";

export type ServerCopyLocale = "pt-BR" | "en";

/** The app names its language itself. A browser tells those that its user prefers. */
export function serverCopyLocale(headers?: {
  get(name: string): string | null | undefined;
}): ServerCopyLocale {
  const language =
    headers?.get("x-tuvi-locale") ?? headers?.get("accept-language")?.split(",", 1)[0] ?? "";
  return /^pt(?:$|[-_])/i.test(language.trim()) ? "pt-BR" : "en";
}

export const hasServerCopy = (message: string): boolean => SERVER_COPY.has(message);

export function serverCopy(message: string, locale: string): string {
  return (locale === "pt-BR" && SERVER_COPY.get(message)) || message;
}

export function serverNotice<Notice extends { title: string; body: string }>(
  notice: Notice,
  locale: string,
): Notice {
  if (locale !== "pt-BR") return notice;
  const { title, body } = notice;
  const [ending, translated] = NOTICE_TITLE_ENDINGS.find(([end]) => title.endsWith(end)) ?? [
    "",
    "",
  ];
  return {
    ...notice,
    title: title.slice(0, title.length - ending.length) + translated,
    body: NOTICE_BODIES.get(body) ?? body,
  };
}
