import { diagramDocument, diagramScriptUrl, parseDiagramMessage } from "./diagramPage";

test("the library comes from the server, whatever path the server has", () => {
  const url = diagramScriptUrl("https://tuvi.example:8443/behind/a/proxy");
  expect(url).toBe("https://tuvi.example:8443/api/v1/assets/mermaid.js");
});

test("an address can't break out of the page's policy", () => {
  const page = diagramDocument('https://a.example/"><img src=x>&');
  expect(page).not.toContain("<img");
  expect(page.match(/https:\/\/a\.example\/&quot;>&lt;img src=x>&amp;/g)).toHaveLength(2);
});

test.each([
  ["a drawn one", '{"type":"drawn","height":10000}', { type: "drawn", height: 10_000 }],
  ["one that is far too high", '{"type":"drawn","height":10001}', { type: "failed" }],
  ["a failure", '{"type":"failed"}', { type: "failed" }],
  ["no height yet", '{"type":"drawn","height":0}', undefined],
  ["a height beyond numbers", '{"type":"drawn","height":1e999}', undefined],
  ["a height in words", '{"type":"drawn","height":"9"}', undefined],
  ["something else", '{"type":"hello"}', undefined],
  ["nothing", "null", undefined],
  ["no JSON", "drawn", undefined],
])("the page reports %s", (_, text, message) => {
  expect(parseDiagramMessage(text)).toEqual(message);
});
