export default {
  "Space default": "空間預設",
};
