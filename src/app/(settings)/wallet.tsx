export { WalletSettings as default } from "@/account/wallet/WalletSettings";
