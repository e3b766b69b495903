export default {
  Close: "Fechar",
};
