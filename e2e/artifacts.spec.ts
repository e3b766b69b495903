/** The files that bots make: found among many, looked at, handed on, deleted. */
import { readFileSync } from "node:fs";
import { type AddressInfo, createServer } from "node:net";
import { hostilePage } from "../server/demo/hostilePage";
import type { Person } from "../server/dev/signUpPerson";
import { expect, test } from "./person";

test("one file among many is found, shown in its versions, shared and deleted", async ({
  page,
  person,
}) => {
  await page.goto("/artifacts");
  const search = page.getByRole("textbox", { name: "Search artifacts…" });
  await search.fill("budget 49");
  await page.getByRole("button", { name: /^Budget 49/ }).click();
  await page.getByRole("button", { name: /^v3 / }).click();
  await page.getByRole("button", { name: /^v2 / }).click();
  await expect(page.getByRole("button", { name: /^v2 / })).toBeVisible();

  const shared = page.waitForEvent("download");
  await page.getByRole("button", { name: "Share", exact: true }).click();
  expect((await shared).suggestedFilename()).toBe("Budget_49.draw");
  await page.getByRole("button", { name: "Delete", exact: true }).click();
  await expect(page.getByText(/^This deletes all 3 versions/)).toBeVisible();
  await page.getByRole("button", { name: "Delete", exact: true }).last().click();

  await expect(search).toBeVisible();
  await search.fill("budget 49");
  await expect(page.getByText("No matching artifacts")).toBeVisible();
  const { items } = await person.call("artifacts/listSpace", { limit: 60 });
  expect(items.filter(({ name }) => name.startsWith("Budget 49"))).toEqual([]);
});

test("a page that fails is not asked for over and over", async ({ page }) => {
  let asked = 0;
  await page.route("**/rpc/artifacts/listSpace", async (route) => {
    if (!route.request().postDataJSON().json.cursor) return route.continue();
    asked += 1;
    await route.abort();
  });
  await page.goto("/artifacts");
  const last = page.getByRole("button", { name: /^Budget 21/ });
  await expect(async () => {
    await page
      .getByRole("button", { name: /^(Let me|Guest|Menu|Press|Tour|Budget)/ })
      .last()
      .hover();
    await page.mouse.wheel(0, 3000);
    expect(asked).toBeGreaterThan(0);
  }).toPass();
  await expect(last).toBeVisible();
  expect(asked).toBeLessThan(8);
});

test("a long list stands where it stood before a file was opened", async ({ page }) => {
  await page.goto("/artifacts");
  const file = page.getByRole("button", { name: /^Budget 63/ });
  await expect(async () => {
    await page
      .getByRole("button", { name: /^(Let me|Guest|Menu|Press|Tour)/ })
      .last()
      .hover();
    await page.mouse.wheel(0, 3000);
    await expect(file).toBeInViewport({ timeout: 500 });
  }).toPass();
  await file.click();
  await expect(page.getByRole("button", { name: "Share", exact: true })).toBeVisible();
  const readAgain = page.waitForResponse(
    (reply) =>
      reply.url().endsWith("/artifacts/listSpace") &&
      reply.request().postDataJSON().json.cursor === "60",
  );
  await page.goBack();
  await readAgain;
  await expect(file).toBeInViewport();
});

async function addPage(person: Person, name: string, html: string) {
  const [bot] = await person.call("bots/list");
  const contentBase64 = Buffer.from(html).toString("base64");
  const file = { botId: bot?.id ?? "", name, mimeType: "text/html", contentBase64 };
  await person.call("artifacts/create", file);
}

test("a page with a form works, also after it has begun anew", async ({ page, person }) => {
  const html = `<!doctype html>
<style>#about { display: none } #about:target { display: block }</style>
<form id="entry"><input aria-label="Thing to do"><button>Add</button></form>
<ul id="list"></ul>
<button onclick="location.reload()">Start anew</button>
<a href="#about">About</a><p id="about">Made by a bot</p>
<script>
  const things = JSON.parse(localStorage.getItem("things") ?? "[]");
  entry.onsubmit = (event) => {
    event.preventDefault();
    things.push(event.target[0].value);
    localStorage.setItem("things", JSON.stringify(things));
    list.innerHTML = things.map((thing) => "<li onclick='this.append(&quot;, done&quot;)'>" + thing + "</li>").join("");
  };
</script>`;
  await addPage(person, "To do.html", html);
  await page.goto("/artifacts");
  await page.getByRole("button", { name: /^To do/ }).click();
  const shown = page.frameLocator("iframe").frameLocator("iframe");
  await shown.getByRole("link").click();
  await expect(shown.getByText("Made by a bot")).toBeVisible();
  for (const thing of ["Water the plants", "Call Ana", "Sleep"]) {
    await shown.getByRole("textbox").fill(thing);
    await shown.getByRole("textbox").press("Enter");
    await shown.getByText(thing).click();
    await expect(shown.getByText(`${thing}, done`)).toBeVisible();
    await shown.getByRole("button", { name: "Start anew" }).click();
    await expect(shown.getByRole("listitem")).toHaveCount(0);
  }
  await page.goBack();
  await expect(page.getByRole("textbox", { name: "Search artifacts…" })).toBeVisible();
});

/** As bots write them: results are told, losses are asked about, and the next round is written anew. */
const QUIZ = `<!doctype html>
<style>button, p { color: white; background: crimson }</style>
<body onclick="clicks += 1"><script>
  let clicks = 0;
  const things = ["Tea", "Milk"];
  function show() {
    document.body.innerHTML = things.map((thing, at) =>
      "<label><input type=checkbox onchange='if (!confirm(&quot;Done with " + thing + "?&quot;)) this.checked = false'>" + thing + "</label>" +
      "<button onclick='remove(" + at + ")'>Delete " + thing + "</button>").join("") +
      "<form onsubmit='finish(); return false'><input aria-label=Guess><button>Check</button></form>" +
      "<button ontouchstart='event.preventDefault(); alert(&quot;Hit&quot;)'>Balloon</button>" +
      "<button onclick='begin()'>New round</button>";
  }
  function remove(at) {
    try {
      if (confirm("Delete " + things[at] + "?")) things.splice(at, 1);
      else alert("Kept");
    } finally {
      show();
    }
  }
  async function finish() {
    const guess = Number(document.querySelector("[aria-label=Guess]").value);
    await null;
    alert("You have " + guess + " of 3 right.\\nWell done!");
    const name = prompt("Who are you?", "Ana");
    if (name === null || !confirm("Keep the score of " + name + "?")) return;
    localStorage.setItem("best", name + " " + guess);
    alert(localStorage.key(localStorage.length - 1) + ": " + localStorage.getItem("best"));
  }
  function begin() {
    document.open();
    document.write("<h1>Round two</h1><button onclick='alert(&quot;Over&quot;)'>End</button><a href='#x'>Up</a>");
    document.close();
  }
  show();
</script>`;

test("a page tells results, asks before it deletes, and begins a new round", async ({
  page,
  person,
}) => {
  await addPage(person, "Quiz.html", QUIZ);
  await page.goto("/artifacts");
  await page.getByRole("button", { name: /^Quiz/ }).click();
  const shown = page.frameLocator("iframe").frameLocator("iframe");
  const press = (name: string) => shown.getByRole("button", { name, exact: true }).click();
  const asked: string[] = [];
  let answers: (string | false)[] = [];
  page.on("dialog", (dialog) => {
    asked.push(dialog.message());
    const answer = answers.shift() ?? "";
    void (answer === false ? dialog.dismiss() : dialog.accept(answer));
  });

  // Games act on the touch itself, and no click follows.
  await shown.getByRole("button", { name: "Balloon" }).tap();
  await expect.poll(() => asked.splice(0)).toEqual(["Hit"]);

  answers = [false];
  await press("Delete Tea");
  await press("Delete Tea");
  await expect(shown.getByText("Tea")).toHaveCount(0);
  expect(asked.splice(0)).toEqual(["Delete Tea?", "Kept", "Delete Tea?"]);
  answers = [false];
  await shown.getByRole("checkbox", { name: "Milk" }).click();
  await expect(shown.getByRole("checkbox", { name: "Milk" })).not.toBeChecked();

  answers = ["", "Bo"];
  await shown.getByRole("textbox", { name: "Guess" }).fill("2");
  await shown.getByRole("textbox", { name: "Guess" }).press("Enter");
  await expect
    .poll(() => asked)
    .toEqual([
      "Done with Milk?",
      "You have 2 of 3 right.\nWell done!",
      "Who are you?",
      "Keep the score of Bo?",
      "best: Bo 2",
    ]);

  await press("New round");
  await press("End");
  await expect(shown.getByRole("heading", { name: "Round two" })).toBeVisible();
  expect(asked.at(-1)).toBe("Over");
});

test("a page that would ask for ever is silent until it is pressed, and soon afterwards", async ({
  page,
  person,
}) => {
  const html = `<button onclick="ask(); if (event.isTrusted) location.reload()">More</button><script>
    onbeforeunload = (event) => event.preventDefault();
    const ask = () => { for (let time = 0; time < 50; time += 1) alert(time) };
    ask();
    document.querySelector("button").click();
  </script>`;
  await addPage(person, "Nag.html", html);
  let asked = 0;
  page.on("dialog", (dialog) => {
    asked += 1;
    void dialog.accept();
  });
  await page.goto("/artifacts");
  await page.getByRole("button", { name: /^Nag/ }).click();
  const more = page.frameLocator("iframe").frameLocator("iframe").getByRole("button");
  await expect(more).toBeVisible();
  expect(asked).toBe(0);
  await more.click();
  expect(asked).toBe(9);
});

/** The page around it shows when the other has left. */
const writtenAnew = (html: string) => `<!doctype html><h1>Let me out</h1><script>
  const page = ${JSON.stringify(html).replace(/</g, "\\x3c")};
  addEventListener("load", () => {
    document.open();
    document.write(page);
    document.close();
  }, { once: true });
</script>`;

for (const [what, pageOf] of [
  ["a hostile page", hostilePage],
  ["one that is written anew", (host: string) => writtenAnew(hostilePage(host))],
] as const)
  test(`${what} shows, and reaches nobody`, async ({
    browserName,
    launchOptions,
    contextOptions,
    person,
    playwright,
  }) => {
    const heard: string[] = [];
    const outside = createServer((line) => {
      line.on("data", (data) => heard.push(data.toString("latin1"))).on("error", () => {});
    });
    await new Promise<void>((ready) => outside.listen(0, "127.0.0.1", ready));
    const host = `outside.test:${(outside.address() as AddressInfo).port}`;
    await addPage(person, "Harmless.html", pageOf(host));

    const log = test.info().outputPath("network.json");
    const args = [
      `--log-net-log=${log}`,
      "--host-resolver-rules=MAP *.outside.test 127.0.0.1",
      // Calls otherwise look for a way out of this machine, and a test machine may have none.
      "--allow-loopback-in-peer-connection",
    ];
    // A browser without windows looks up less than the one that people use.
    const executablePath = process.env.CHROMIUM ?? "/usr/bin/chromium";
    const browser = await playwright[browserName].launch({
      ...launchOptions,
      executablePath,
      args,
    });
    const page = await browser.newPage(contextOptions);
    await page.goto("/artifacts");
    const left = page.waitForEvent("framenavigated", (frame) => {
      const isShown = frame.parentFrame()?.parentFrame() === page.mainFrame();
      return isShown && frame.url().startsWith("chrome-error:");
    });
    await page.getByRole("button", { name: /^Harmless/ }).click();
    const shown = page.frameLocator("iframe").frameLocator("iframe");
    await expect(shown.getByRole("heading", { name: "Let me out" })).toBeVisible();
    await left;
    await expect(shown.getByRole("heading", { name: "Let me out" })).toBeVisible();
    await page.goBack();
    await expect(page.getByRole("textbox", { name: "Search artifacts…" })).toBeVisible();
    await browser.close();
    outside.close();

    expect(heard).toEqual([]);
    const lookedUp = readFileSync(log, "utf8").match(/[\w-]+(?=\.outside\.test)/g);
    // Nothing that a page can be given keeps the browser from looking these up.
    expect(["frame", "hint", "leaving"]).toEqual(expect.arrayContaining([...new Set(lookedUp)]));
    expect(lookedUp).toContain("leaving");
  });
