export default {
  "Space default": "По умолчанию в пространстве",
};
