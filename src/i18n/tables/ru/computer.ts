export default {
  Team: "Общий",
  Private: "Личный",
};
