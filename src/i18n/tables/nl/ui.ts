export default {
  Close: "Sluiten",
};
