import { droppedTableHtmlText } from "./tableHtml";

test.each([
  ["a line break", "<br/>", " "],
  ["a line break in capitals", "<BR >", " "],
  ["a tag that only begins like one", "<bra>", null],
  ["an image's description", `<img src="a.png" alt="salt &amp; pepper">`, "salt & pepper"],
  ["a description without quotes", "<img alt=cat src=a.png>", "cat"],
  ["a bracket inside quotes", `<img title="a > b" alt='c'>`, "c"],
  ["a description inside another attribute", `<img title=" alt=no" ALT=yes>`, "yes"],
  ["a description left empty", "<img alt>", ""],
  ["an image without one", `<img src="a.png">`, null],
  ["another tag", `<image alt="a">`, null],
  ["a tag that never ends", `<img alt="a"`, null],
  ["numbered characters", `<img alt="&#65;&#x1F600;&#0;&#x110000;">`, "A😀&#0;&#x110000;"],
])("%s", (_, html, shown) => {
  expect(droppedTableHtmlText(html)).toBe(shown);
});

test("hostile tags take time in proportion to their length", () => {
  const began = process.cpuUsage();
  for (const part of [" a", " a=", ` a="'`, "\t", "&#1", "'"]) {
    droppedTableHtmlText(`<img ${part.repeat(100_000)}`);
    droppedTableHtmlText(`<img ${part.repeat(100_000)}>`);
  }
  expect(process.cpuUsage(began).user / 1_000).toBeLessThan(2_000);
});
