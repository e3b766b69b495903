/** What the page that shows a computer's screen tells, and whether it was that page who said it. */
import { http } from "@/platform/http";
import { SCREEN_PAGE_STATES, type ScreenPageState } from "@/shared/computer/screenReconnect";
import { cancelResponseBody } from "@/shared/request/abort";
import { isProxiedScreenPage } from "./screenUrl";

export function screenPageState(data: string): ScreenPageState | null {
  let message: unknown;
  try {
    message = JSON.parse(data);
  } catch {
    return null;
  }
  if (typeof message !== "object" || message === null || Array.isArray(message)) return null;
  const [[name, value] = [], ...others] = Object.entries(message);
  if (name !== "tuviScreen" || others.length > 0) return null;
  return SCREEN_PAGE_STATES.find((state) => state === value) ?? null;
}

/**
 * A page may lead anywhere, and what it leads to must neither be believed nor be typed into. A page
 * that hides its origin counts only while it is the very one that was loaded.
 */
export function fromScreenPage(
  pageUrl: string,
  loadedUrl: string,
  loadStartUrl: string | null,
): boolean {
  try {
    const loaded = new URL(loadedUrl);
    if (pageUrl !== "null") return pageUrl !== "" && new URL(pageUrl).origin === loaded.origin;
    return (
      isProxiedScreenPage(loadedUrl) &&
      loadStartUrl !== null &&
      new URL(loadStartUrl).href === loaded.href
    );
  } catch {
    return false;
  }
}

/** The page's HTTP status, 0 when it leads elsewhere, or null when nothing answers. */
export async function screenPageStatus(
  url: string,
  fetch = http.fetch,
  signal?: AbortSignal,
): Promise<number | null> {
  try {
    const response = await fetch(url, {
      cache: "no-store",
      credentials: "omit",
      redirect: "manual",
      ...(signal && { signal }),
    });
    cancelResponseBody(response);
    const { redirected, status, type, url: shown } = response;
    const isElsewhere = shown !== "" && shown !== url.split("#", 1)[0];
    return redirected || type === "opaqueredirect" || isElsewhere ? 0 : status;
  } catch {
    return null;
  }
}
