/** The page on which the other service asks who is there. */
export const nameForm = (service: string) => `<!doctype html>
<meta charset="utf-8" />
<meta name="viewport" content="width=device-width" />
<title>${service}</title>
<style>
  body { font: 17px system-ui; max-width: 20em; margin: 15vh auto; padding: 0 24px; }
  input, button { font: inherit; width: 100%; box-sizing: border-box; padding: 12px; margin-top: 12px; }
</style>
<form method="post">
  <h1>${service}</h1>
  <label>Your name or address <input name="name" autofocus /></label>
  <button>Sign in</button>
</form>
`;
