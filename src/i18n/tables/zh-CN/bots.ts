export default {
  "Space default": "空间默认",
};
