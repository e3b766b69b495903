export { SearchSheet as default } from "@/home/search/SearchSheet";
