export default {
  Team: "チーム",
  Private: "専用",
};
