export default {
  "Space default": "Padrão do espaço",
};
