export default {
  "Space default": "Predeterminado del espacio",
};
