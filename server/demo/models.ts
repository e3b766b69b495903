/** The models of the demo account: three in its first space, twelve in its studio. */
import { addSpaceModels } from "../models/catalog";
import { store } from "../models/connections";
import type { Account } from "../world/Account";
import type { Space } from "../world/Space";

const PAINTERS = [
  "Anguissola",
  "Cassatt",
  "Gentileschi",
  "Hokusai",
  "Klee",
  "Monet",
  "Morisot",
  "Turner",
  "Vermeer",
];

export function addModels(account: Account, studio: Space) {
  addSpaceModels(studio, PAINTERS);
  store(account, {
    provider: "cedar",
    label: "Subscription of the whole family, paid every year",
    modelId: "cedar-classic",
    authKind: "oauth",
    reconnectRequired: true,
  });
}
