export default {
  Team: "团队",
  Private: "专用",
};
