export default {
  "Space default": "スペースの既定",
};
