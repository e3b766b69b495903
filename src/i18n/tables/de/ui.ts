export default {
  Close: "Schließen",
};
