/** The few questions after a sign-up, and the labels of their answers. */

export const SIGNUP_SURVEY_USES = ["personal", "work", "both"] as const;
export type SignupSurveyUse = (typeof SIGNUP_SURVEY_USES)[number];

export const SIGNUP_SURVEY_TEAM_SIZES = ["1", "2-10", "11-50", "51-200", "201+"] as const;
export type SignupSurveyTeamSize = (typeof SIGNUP_SURVEY_TEAM_SIZES)[number];

export const signupSurveyTeamSizeLabel = (size: SignupSurveyTeamSize) =>
  size === "201+" ? "200+" : size.replace("-", "–");

export const signupSurveyAsksTeamSize = (use?: SignupSurveyUse) => use === "work" || use === "both";
