export default {
  Team: "Compartida",
  Private: "Privada",
};
