/** Signs in on the page of another service, as in the phone's browser. Gives the link that leads back to the app. */
export async function signInThere(page: string, name: string): Promise<string> {
  const cookies = new Map<string, Map<string, string>>();
  const visit = async (address: string, form?: URLSearchParams): Promise<string> => {
    const { origin } = new URL(address);
    const jar = cookies.get(origin) ?? new Map<string, string>();
    cookies.set(origin, jar);
    const reply = await fetch(address, {
      redirect: "manual",
      headers: { cookie: Array.from(jar, (pair) => pair.join("=")).join("; ") },
      ...(form && { method: "POST", body: form }),
    });
    for (const cookie of reply.headers.getSetCookie()) {
      const [, key = "", value = ""] = /^([^=]*)=([^;]*)/.exec(cookie) ?? [];
      jar.set(key, value);
    }
    const next = reply.headers.get("location");
    if (next?.startsWith("tuvi:")) return next;
    if (next) return visit(new URL(next, address).href);
    if (form || !reply.ok) throw new Error(`${address}: ${await reply.text()}`);
    return visit(address, new URLSearchParams({ name }));
  };
  return visit(page);
}
