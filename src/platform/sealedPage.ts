/**
 * Shuts somebody else's page into an empty one, so that it reaches no server, opens nothing and goes
 * nowhere. A policy on a page doesn't keep the page from leaving; the policy of the page around it
 * does. What still works is to leave for nothing, so the outer page then shows the inner one again.
 */
export function sealedPage(html: string, policy: string): string {
  return `<!DOCTYPE html>
<meta charset="utf-8">
<meta http-equiv="Content-Security-Policy" content="${attribute(policy)}">
<meta name="viewport" content="width=device-width, initial-scale=1">
<style>html, body, iframe { display: block; width: 100%; height: 100%; margin: 0; border: 0 }</style>
<iframe sandbox="allow-scripts" srcdoc="${attribute(html + STAY)}"></iframe>
<script>${BRING_BACK}</script>`;
}

const attribute = (text: string) =>
  text.replace(/&/g, "&amp;").replace(/"/g, "&quot;").replace(/</g, "&lt;");

/** A pressed link leaves the page as it is. One to a place in the page leads there. */
const STAY = `<script>
addEventListener("click", (event) => {
  const link = event.target.closest?.("a[href], area[href]");
  if (!link) return;
  event.preventDefault();
  const [, place] = (link.getAttribute("href") ?? "").match(/^#(.*)/) ?? [];
  if (place !== undefined) (document.getElementById(place) ?? document.body).scrollIntoView();
});
</script>`;

/** A page that leaves as soon as it is there may stay away. */
const BRING_BACK = `
const original = document.querySelector("iframe");
const show = (frame) => {
  let loadedAt;
  frame.onload = () => {
    if (loadedAt === undefined) loadedAt = Date.now();
    else if (Date.now() - loadedAt > 500) {
      const next = original.cloneNode();
      show(next);
      frame.replaceWith(next);
    }
  };
};
show(original);
`;
