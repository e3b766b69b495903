import { test } from "./test";

for (const page of ["vault", "artifacts"]) {
  test(`${page}, opened without a network, loads once there is one`, async ({ phone }) => {
    phone.start({ pace: 10 });
    await phone.sees(/^Otto, /);
    phone.network.state = "down";
    await phone.open(page);
    await phone.sees("Could not reach the server");
    phone.network.state = "up";
    await phone.seesNo("Could not reach the server");
  });
}

test("a chat that a link opens on a new phone without a network says so, and comes with it", async ({
  phone,
}) => {
  phone.network.state = "down";
  phone.start({ link: `tuvi:/${await phone.account.chat("Scout")}` });
  await phone.sees("Could not reach the server");
  phone.network.state = "up";
  await phone.press("Retry");
  await phone.sees(/^I found two/);
});
