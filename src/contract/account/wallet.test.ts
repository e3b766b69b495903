/*
 * Checks the two inputs through which a bot asks to spend money: a purchase on a page and a paid
 * request to an address. Accepted input is compared after its spelling is evened out. Refused
 * input starts from a valid sample with one member changed or added, so the complaint can only
 * come from that change.
 */
import type { ZodType } from "zod";
import { PaidRequestInput, PurchaseRequestInput } from "./wallet";

/**
 * Exactly the shortest reason allowed.
 */
const reason = "r".repeat(100);
const purchase = {
  merchantName: "Shop",
  merchantUrl: "https://shop.example/cart",
  amount: 1250,
  currency: "eur",
  reason,
};
const request = { url: "https://api.example/report", reason };
/**
 * Names run from h0 upwards with empty values, which are allowed, so 21 of them break the limit on
 * the count and no other rule.
 */
const headers = (count: number) =>
  Object.fromEntries(Array.from({ length: count }, (_, at) => [`h${at}`, ""]));

test("a currency and a method are kept in one spelling", () => {
  // " EUR " comes out as "eur", which is how the sample already spells it.
  expect(PurchaseRequestInput.parse({ ...purchase, currency: " EUR " })).toEqual(purchase);
  expect(PaidRequestInput.parse({ ...request, method: " post " })).toMatchObject({
    method: "POST",
  });
});

const page = "merchantUrl: Use the HTTPS page the purchase is made on";

test.each<[string, ZodType, object, string]>([
  ["an open page", PurchaseRequestInput, { ...purchase, merchantUrl: "http://a.example" }, page],
  [
    "a page with a password",
    PurchaseRequestInput,
    { ...purchase, merchantUrl: "https://u:p@a.example" },
    page,
  ],
  [
    "a made-up currency",
    PurchaseRequestInput,
    { ...purchase, currency: "euro" },
    "currency: Use a three-letter currency code",
  ],
  ["no address", PaidRequestInput, { ...request, url: "report" }, "url: Invalid URL"],
  [
    "an open address",
    PaidRequestInput,
    { ...request, url: "http://a.example" },
    "url: Use an HTTPS URL",
  ],
  [
    "a body that no method sends",
    PaidRequestInput,
    { ...request, body: "" },
    "body: A GET request has no body",
  ],
  [
    "a strange header",
    PaidRequestInput,
    { ...request, headers: { a_b: "" } },
    "headers: Use plain header names",
  ],
  [
    "a header that smuggles in another",
    PaidRequestInput,
    { ...request, headers: { a: "b\r\nCookie: c" } },
    "headers.a: Header values are one line",
  ],
  [
    "a cookie",
    PaidRequestInput,
    { ...request, headers: { Cookie: "c" } },
    "headers: Credentials, cookies and connection headers can't be sent",
  ],
  [
    "21 headers",
    PaidRequestInput,
    { ...request, headers: headers(21) },
    "headers: At most 20 headers",
  ],
  [
    "an earlier purchase and a new request at once",
    PaidRequestInput,
    { ...request, purchase: "p" },
    ": Invalid input",
  ],
])("refuses %s", (_, schema, input, complaint) => {
  const { error } = schema.safeParse(input);
  // Comparing the whole list also proves that one mistake gives one complaint. The last case has
  // an empty path because the input fits neither form of a paid request, so the union itself
  // complains.
  expect(error?.issues.map((issue) => `${issue.path.join(".")}: ${issue.message}`)).toEqual([
    complaint,
  ]);
});
