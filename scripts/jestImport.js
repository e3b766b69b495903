/** Tests load everything with `require`, also what the app fetches with `import()` on first use. */
module.exports = ({ template }) => {
  const required = template.expression("Promise.resolve().then(() => require(MODULE))");
  return {
    visitor: {
      Import({ parentPath }) {
        parentPath.replaceWith(required({ MODULE: parentPath.node.arguments[0] }));
      },
    },
  };
};
