export default {
  Team: "Team",
  Private: "Privat",
};
