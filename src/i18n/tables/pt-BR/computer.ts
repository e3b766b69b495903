export default {
  Team: "Equipe",
  Private: "Privado",
};
