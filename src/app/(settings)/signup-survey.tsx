/** Nothing is asked of new people yet: whoever is sent here goes on to the inbox. */
import { Redirect } from "expo-router";

export default function SignupSurvey() {
  return <Redirect href="/" />;
}
