/** For tests on the phone. Each has one of its own, on which the app is installed and not yet open. */
import { test as base } from "../person";
import { Phone } from "./phone";

export const test = base.extend<{ phone: Phone }>({
  phone: async ({ baseURL, person }, use) => {
    const phone = new Phone(baseURL ?? "", person);
    await use(phone);
    phone.end();
    phone.checkErrors();
  },
});

export { expect } from "../person";
