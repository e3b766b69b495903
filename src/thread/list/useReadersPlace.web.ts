/**
 * A browser's list doesn't hold on to anything. Here the row that is being read is put back where it
 * was before the page is painted. The list stands upside down, so the end of a row is its upper edge,
 * which stays where it is while the row grows.
 */
import { useEffect, useRef } from "react";
import { endOf, offsetInTurned, type Place, placesOf, type View } from "./rowPlaces";
import { READ_FROM_PERCENT } from "./scrollBehavior";
import type { ReadList } from "./useReadersPlace";

export function useReadersPlace<Item>(read: ReadList<Item>) {
  const { list, items, isReading, handlers } = read;
  const reading = useRef(isReading);
  reading.current = isReading;
  useEffect(() => {
    const scroller: unknown = list.current?.getScrollableNode();
    if (!(scroller instanceof HTMLElement)) return;
    const rows = scroller.firstElementChild;
    if (!(rows instanceof HTMLElement)) return;
    // The browser's own way of holding a row doesn't know what is upside down.
    scroller.style.overflowAnchor = "none";
    let places: Place[] = [];
    let scrolled = { top: 0, height: 0, within: 0 };
    let turned = { width: 0, at: 0, hasLostRead: false };
    const noteScroll = () => {
      const { scrollTop: top, clientHeight: height, scrollHeight: within } = scroller;
      scrolled = { top, height, within };
    };
    const hold = () => {
      rows.style.minHeight = "";
      const { offsetWidth: width } = rows;
      if (width !== turned.width) turned = { width, at: Date.now(), hasLostRead: false };
      if (reading.current) {
        const { scrollHeight, clientHeight: height, scrollTop } = scroller;
        // In a list too short for its offset, the browser has moved the reader already.
        const top = scrolled.top > scrollHeight - height ? scrolled.top : scrollTop;
        const seen = { top, height };
        // Just turned, the list may take away what is being read, and draw it again at once.
        turned.hasLostRead ||= inMiddle(places, seen)?.row.isConnected === false;
        const staysThere = turned.hasLostRead && Date.now() - turned.at < TURNED_MS;
        const shift = staysThere ? 0 : shiftOfRead(places, seen);
        const held = offsetInTurned(places, scrolled, height) ?? top + shift;
        // The list is too short for a moment when it guesses anew how high undrawn rows are.
        if (held > scrollHeight - height) rows.style.minHeight = `${held + height}px`;
        if (held !== scrollTop) scroller.scrollTop = held;
      }
      noteScroll();
      places = placesOf([...rows.children] as HTMLElement[]);
    };
    const onScroll = () => {
      if (scroller.scrollHeight === scrolled.within) noteScroll();
    };
    const sizes = new ResizeObserver(hold);
    const changes = new MutationObserver(hold);
    sizes.observe(rows);
    changes.observe(rows, { childList: true, characterData: true, subtree: true });
    scroller.addEventListener("scroll", onScroll, { passive: true });
    return () => {
      sizes.disconnect();
      changes.disconnect();
      scroller.removeEventListener("scroll", onScroll);
    };
  }, [list]);
  const hasRead = useRef(false);
  hasRead.current ||= isReading;
  const keepsAll = hasRead.current && items.length <= MOST_KEPT;
  return {
    ...handlers,
    ...(keepsAll && { initialNumToRender: items.length, disableVirtualization: true }),
  };
}

/**
 * A new row at the newest end gives all others another place, and the list guesses how high they are
 * until each has told it anew: it would take away what is being read, or leave a question out to which
 * somebody scrolls back. So all rows stay from the first look at older ones on, of up to three pages of
 * messages and what comes below them. With more, scrolling would be slow.
 */
const MOST_KEPT = 180;

/** By then the list knows anew how high its rows are. */
const TURNED_MS = 500;

const inMiddle = (places: readonly Place[], { top, height }: View) =>
  places.find(({ start, end }) => start <= top + height / 2 && top + height / 2 < end);

/** How far the row that is being read has moved since the places were taken. */
function shiftOfRead(places: readonly Place[], view: View): number {
  const enough = (view.height * READ_FROM_PERCENT) / 100;
  const isRead = ({ start, end }: Place) =>
    Math.min(end, view.top + view.height) - Math.max(start, view.top) >=
    Math.min(end - start, enough);
  // Older messages come in before the control that asks for them, which stays the last.
  const read = places.slice(0, -1).findLastIndex(isRead);
  const held = places.at(read);
  if (!held) return 0;
  if (held.row.isConnected) return endOf(held.row) - held.end;
  // Where the row stood, there is now the message that was above it.
  const above = places.slice(read + 1).find(({ row }) => row.isConnected);
  if (above) return above.row.offsetTop - above.start;
  // Or nothing yet: the list draws it again, and all above it.
  const below = places.slice(0, read).findLast(({ row }) => row.isConnected);
  return below ? endOf(below.row) - below.end : 0;
}
