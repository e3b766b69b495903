export default {
  "Space default": "Standard des Bereichs",
};
