const { TestEnvironment } = require("jest-environment-jsdom");

/** A page for tests, with the parts of a browser that jsdom lacks and Node has. */
module.exports = class Page extends TestEnvironment {
  async setup() {
    await super.setup();
    const { TextEncoder, TextDecoder, ReadableStream, AbortController, AbortSignal } = globalThis;
    const { fetch, Headers, Request, Response } = globalThis;
    Object.assign(this.global, { TextEncoder, TextDecoder, ReadableStream, AbortController });
    Object.assign(this.global, { AbortSignal, fetch, Headers, Request, Response });
  }
};
