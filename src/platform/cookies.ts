/** Cookies that a flow carries from one reply to the next request by hand. */
export type Cookies = {
  /** What a reply sets, or "". */
  setBy: (reply: Pick<Response, "headers">) => string;
  /** The request header that gives a cookie back. */
  header: (cookie: string) => Record<string, string>;
};

export const cookies: Cookies = {
  setBy: ({ headers }) => headers.get("set-cookie") ?? "",
  header: (cookie) => ({ cookie }),
};
