/**
 * A browser's list doesn't hold on to anything. Here the rows in view are put back where they were
 * before the page is painted. The list stands upside down, so the end of a row is its upper edge,
 * which stays where it is while the row grows.
 */
import { useEffect, useRef } from "react";
import type { ReadList } from "./useReadersPlace";

export function useReadersPlace<Item>({ list, isReading }: ReadList<Item>) {
  const reading = useRef(isReading);
  reading.current = isReading;
  useEffect(() => {
    const scroller: unknown = list.current?.getScrollableNode();
    if (!(scroller instanceof HTMLElement) || !scroller.firstElementChild) return;
    const rows = scroller.firstElementChild;
    // Its own way of doing this doesn't know what is upside down.
    scroller.style.overflowAnchor = "none";
    const endOf = (row: HTMLElement) => row.offsetTop + row.offsetHeight - scroller.scrollTop;
    let places: [row: HTMLElement, end: number][] = [];
    const remember = () => {
      const all = ([...rows.children] as HTMLElement[]).map((row) => [row, endOf(row)] as const);
      const end = scroller.clientHeight;
      places = all.flatMap(([row, at]) =>
        at > 0 && at - row.offsetHeight < end ? [[row, at]] : [],
      );
    };
    const putBack = () => {
      const connected = places.filter(([row]) => row.isConnected);
      // Older messages come in before the control that asks for them, which stays the last.
      const held = connected.findLast(([row]) => row !== rows.lastElementChild) ?? connected.at(-1);
      if (reading.current && held) scroller.scrollTop += endOf(held[0]) - held[1];
      remember();
    };
    const sizes = new ResizeObserver(putBack);
    const order = new MutationObserver(putBack);
    sizes.observe(rows);
    order.observe(rows, { childList: true });
    scroller.addEventListener("scroll", remember, { passive: true });
    return () => {
      sizes.disconnect();
      order.disconnect();
      scroller.removeEventListener("scroll", remember);
    };
  }, [list]);
  return {};
}
