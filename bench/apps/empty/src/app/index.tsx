import { Text } from "react-native";

export default () => <Text>Empty</Text>;
