export default {
  "Space default": "Standaard van de space",
};
