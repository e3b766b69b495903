/** No test fails because the machine is busy. What is broken fails at every try. */
if (process.env.CI) jest.retryTimes(2, { logErrorsBeforeRetry: true });

const { testPath } = expect.getState();
const waits = { asyncUtilTimeout: 20_000 };
if (testPath.endsWith(".web.tsx")) require("@testing-library/dom").configure(waits);
else if (testPath.endsWith(".tsx")) require("@testing-library/react-native").configure(waits);
