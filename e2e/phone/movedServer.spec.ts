/** A server of one's own that gets another address: it knows its people still, and the phone finds it again. */
import type { TestServer } from "../../server/dev/startServer";
import type { Phone } from "./phone";
import { expect, test } from "./test";

/** The other address, at which the same server answers. */
const movedFrom = (url: string) => url.replace("127.0.0.1", "localhost");

/** Writes without a network, and so for the old address. */
async function writeBeforeMove(phone: Phone, { url }: TestServer) {
  phone.start();
  await phone.press(/^Scout, /);
  await phone.type("Message Scout", "Not finished");
  await phone.wait(700);
  await phone.back();
  await phone.press("Nora");
  await phone.sees("Message Nora");
  phone.network.state = "down";
  await phone.type("Message Nora", "Hello");
  await phone.press("Send");
  await phone.sees("Not sent. Tap to retry");
  phone.kill();
  phone.network.state = "up";
  phone.start({ kept: { "tuvi.api_base": movedFrom(url) } });
  await phone.sees("Move your unsent messages?");
}

test("what was written meanwhile goes to the new address once the user has said so", async ({
  phone,
  server,
}) => {
  const sent = () => phone.network.requests.filter((path) => path === "/rpc/threads/send");
  await writeBeforeMove(phone, server);
  await phone.sees(new RegExp(`for the server ${server.url} .* to ${movedFrom(server.url)}`));
  const before = sent().length;
  await phone.wait(500);
  expect(sent()).toHaveLength(before);
  await phone.press("Move");
  await phone.until("it is sent", () => sent().length > before);
  await phone.press(/^Scout, /);
  await phone.sees("Not finished");
});

test("what the user leaves at the old address stays there, and nobody asks again", async ({
  phone,
  server,
}) => {
  await writeBeforeMove(phone, server);
  await phone.press("Leave them");
  phone.kill();
  phone.start();
  await phone.sees(/^Otto, /);
  await phone.wait(500);
  expect(phone.isShown("Move your unsent messages?")).toBe(false);
  phone.kill();
  phone.start({ kept: { "tuvi.api_base": server.url } });
  await phone.press("Nora");
  await phone.sees(/^That works/);
});
