export { SignupSurvey as default } from "@/account/signIn/SignupSurvey";
