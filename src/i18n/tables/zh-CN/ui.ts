export default {
  Close: "关闭",
  Retry: "重试",
  Cancel: "取消",
  "Edit name": "编辑名称",
  Name: "名称",
  Save: "保存",
  "Loading…": "加载中…",
  "Group settings": "群组设置",
  "Bot actions": "机器人操作",
};
