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

/**
 * Going back one step undoes what the page did to get away, also in the window's history, which
 * would otherwise swallow the user's next step back. Here that can lead nowhere but to the inner
 * page. One that leaves at once, or again, comes back without its scripts.
 */
const BRING_BACK = `
const original = document.querySelector("iframe");
let hasLeft = false;
function show(frame) {
  let loadedAt;
  let returnsAs;
  const renew = () => {
    const next = original.cloneNode();
    next.setAttribute("sandbox", returnsAs);
    show(next);
    frame.replaceWith(next);
  };
  frame.onload = () => {
    const stayed = loadedAt === undefined ? undefined : Date.now() - loadedAt;
    loadedAt = Date.now();
    if (returnsAs === "") return renew();
    if (stayed === undefined || returnsAs) {
      returnsAs = undefined;
      return;
    }
    returnsAs = hasLeft || stayed < 500 ? "" : "allow-scripts";
    hasLeft = true;
    history.back();
    // What took the page's own place in the history leaves nothing to go back to.
    setTimeout(() => returnsAs !== undefined && frame.isConnected && renew(), 300);
  };
}
show(original);
`;
