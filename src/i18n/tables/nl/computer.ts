export default {
  Team: "Team",
  Private: "Privé",
};
