/**
 * Shows which control the keyboard has reached. Inside its edges, where no rounded card cuts it off.
 * A field that is being written in has its cursor.
 */
import { darkTokens, lightTokens } from "../tokens/tokens";

/** The browser library lets the space key press buttons and entries of menus alone. */
const CHOICES = "[role=radio], [role=checkbox], [role=switch]";

function pressChoice(event: KeyboardEvent) {
  const target = event.target as HTMLElement;
  if (event.key !== " " || event.repeat || !target.matches(CHOICES)) return;
  // Or else the page scrolls.
  event.preventDefault();
  target.click();
}

if (typeof document !== "undefined") {
  const style = document.createElement("style");
  style.textContent = `
    :focus-visible {
      outline: 2px solid light-dark(${lightTokens.ring}, ${darkTokens.ring});
      outline-offset: -2px;
    }
    input:focus-visible, textarea:focus-visible { outline: none; }`;
  document.head.append(style);
  document.addEventListener("keydown", pressChoice);
}
