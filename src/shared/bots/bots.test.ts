/*
 * Pins the looks a bot gets from its seed or chosen colour, by comparing the results of the pure
 * functions with fixed values. Hashes and draws come first, since the colours and logo traits rest
 * on them. A changed constant or an extra draw shows up here as a different number, colour or
 * path.
 */
import {
  avatarIdentitySeed,
  organicAvatarPath,
  organicAvatarSampleIdentity,
} from "./avatarOutline";
import { logoAvatarTraits } from "./logoTraits";
import {
  chatUserBubbleColors,
  contrastRatio,
  readableOn,
  resolvePersonaColorDef,
} from "./personaColors";
import { shippedHash, shippedRandom } from "./seededRandom";

test("seeded numbers are the same in every release", () => {
  // Empty text skips the hash loop, so its result is the start value itself.
  expect([shippedHash(""), shippedHash("abc")]).toEqual([2166136261, 440920331]);
  const random = shippedRandom(shippedHash("abc"));
  expect([random(), random(), random()]).toEqual([
    0.5166419988963753, 0.6596221292857081, 0.0018796597141772509,
  ]);
});

test.each([
  ["a palette id", "s", "Violet", { id: "violet" }],
  ["a palette name", "s", "EXECUTIVE VIOLET", { id: "violet" }],
  ["a palette colour", "s", "#8b5cf6", { id: "violet" }],
  ["another colour", "s", "#A97EFE", { id: "custom", dark: "#8764cb", eyeColor: "#FFFFFF" }],
  ["a short colour", "s", "#abc", { hex: "#abc", dark: "#8895a3", eyeColor: "#141414" }],
  ["no colour at all", "agent", "rgb(1, 2, 3)", { id: "violet" }],
  ["an empty seed", "", undefined, { id: "yellow" }],
])("a colour from %s", (_, seed, color, expected) => {
  expect(resolvePersonaColorDef(seed, color)).toMatchObject(expected);
});

// "#FFF" is not found in the palette, which is compared as text, so it becomes a custom colour and
// is darkened. "#FFFFFF" finds the palette's white, which gets no bubble colour.
test.each([
  ["#8B5CF6", "#8457E9"],
  ["#EAB308", "#906D00"],
  ["#64748B", "#64748B"],
  ["#FFF", "#717171"],
  ["#FFFFFF", undefined],
])("white text is readable on a bubble of %s", (color, background) => {
  expect(chatUserBubbleColors(color, "s")?.background).toBe(background);
});

test.each([
  ["white on a light ground", "#F2F2F1", "#FFFFFF"],
  ["yellow on a light ground", "#F2F2F1", "#FFAF38"],
])("a name in %s is darkened until it can be read", (_, ground, color) => {
  expect(contrastRatio(readableOn(ground, color), ground)).toBeGreaterThan(4.5);
  // On a dark ground the colour comes back unchanged, even in its letter case.
  expect(readableOn("#202020", color)).toBe(color);
});

test("an avatar's outline follows from its seed", () => {
  expect([avatarIdentitySeed(""), avatarIdentitySeed("abc")]).toEqual([0, 96354]);
  expect(organicAvatarPath(0)).toMatch(/^M-46 20\.24C-46\.73 19\.76 -47\.4 19\.26 -48 18\.71C/);
  const segments = Array.from(
    { length: 10 },
    (_, seed) => organicAvatarPath(seed).split("C").length,
  );
  // Splitting at "C" gives one piece more than there are curves: 89 stands for 88 curves.
  expect(segments).toEqual([89, 57, 53, 81, 73, 65, 57, 57, 49, 57]);
  expect([0, 6, 9].map(organicAvatarSampleIdentity)).toEqual(["look-0-3", "look-6-1", "look-9-5"]);
});

test("a chosen colour changes no other trait of a logo avatar", () => {
  const { color, originalOrange, ...seeded } = logoAvatarTraits("b1");
  // The colour is resolved apart from the random draws, so choosing one must not shift them.
  expect(logoAvatarTraits("b1", "#F97316")).toEqual({
    ...seeded,
    color: "#F97316",
    originalOrange: true,
  });
});
