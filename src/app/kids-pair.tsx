export { KidsPair as default } from "@/kids/child/KidsPair";
