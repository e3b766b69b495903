import { readBoundedJsonResponse, readJsonObjectWithin } from "./boundedRead";

/** A reply that arrives in pieces, and tells when it is no longer wanted. */
function reply(chunks: readonly string[], headers?: Record<string, string>) {
  const cancel = jest.fn();
  const left = [...chunks];
  const body = new ReadableStream<Uint8Array>({
    pull(controller) {
      const chunk = left.shift();
      if (chunk === undefined) controller.close();
      else controller.enqueue(new TextEncoder().encode(chunk));
    },
    cancel,
  });
  return { response: new Response(body, headers && { headers }), cancel };
}

const { signal } = new AbortController();
const within = (maxBytes: number) => ({ maxBytes, tooLargeMessage: "Too long.", signal });

test.each([
  ["a reply of exactly the limit", ['"a', 'é"'], undefined, "aé"],
  ["an unreadable announcement", ["[", "", "1]"], { "content-length": "many" }, [1]],
  ["a mark of the byte order", ["\uFEFF1"], undefined, 1],
])("%s is read", async (_, chunks, headers, value) => {
  const { response } = reply(chunks, headers);
  await expect(readBoundedJsonResponse(response, 5, { signal })).resolves.toEqual(value);
});

test.each([
  ["announced", ["1"], { "content-length": "6" }],
  ["found by counting", ["123", "456", "789"], undefined],
])("one byte too many, %s, ends the reply", async (_, chunks, headers) => {
  const json = reply(chunks, headers);
  await expect(readBoundedJsonResponse(json.response, 5)).rejects.toMatchObject({
    name: "ResponseBodyTooLargeError",
    message: "Response body exceeds 5 bytes",
  });
  const object = reply(chunks, headers);
  await expect(readJsonObjectWithin(object.response, within(5))).rejects.toThrow("Too long.");
  expect(json.cancel).toHaveBeenCalled();
  expect(object.cancel).toHaveBeenCalled();
});

test("a reply that never comes ends with its signal", async () => {
  const cancel = jest.fn();
  const controller = new AbortController();
  const response = new Response(new ReadableStream({ cancel }));
  const reading = readBoundedJsonResponse(response, 5, controller);
  controller.abort("left");
  await expect(reading).rejects.toBe("left");
  expect(cancel).toHaveBeenCalled();
});

test.each([
  ["", {}],
  ["5", {}],
  ["null", {}],
  ["<html>", {}],
  ["[1]", [1]],
  ['{"a":1}', { a: 1 }],
])("the body %j read as an object", async (body, value) => {
  await expect(readJsonObjectWithin(new Response(body), within(99))).resolves.toEqual(value);
});

test("an empty body is not JSON", async () => {
  await expect(readBoundedJsonResponse(new Response(null), 5)).rejects.toThrow(SyntaxError);
});
