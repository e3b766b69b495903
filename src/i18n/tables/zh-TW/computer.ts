export default {
  Team: "團隊",
  Private: "專用",
};
