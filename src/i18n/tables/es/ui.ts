export default {
  Close: "Cerrar",
};
