import { Redirect } from "expo-router";

/** Links from elsewhere may still name this page. */
export const IntegrationSetup = () => <Redirect href="/integrations" />;
