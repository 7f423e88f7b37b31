import type { ContactGroup } from '../letterIndex';

/** Invented names, by their initials. */
const NAMES: Record<string, string> = {
  热门: '陈禾 高汀 林屿 沈汀 苏岚 唐汀 温禾 夏汀 周禾 左岚',
  A: '安禾 安屿 敖汀',
  B: '白屿 柏岚 包汀 毕禾',
  C: '蔡汀 曹屿 陈禾 程岚 崔汀',
  E: '鄂汀',
  F: '范禾 冯屿',
  G: '高汀 葛岚 顾禾 郭屿',
  H: '韩汀 何岚 黄禾',
  J: '贾屿 江汀 姜禾 金岚',
  K: '孔汀',
  L: '赖禾 蓝屿 黎汀 李岚 梁禾 林屿 刘汀 柳岚 卢禾 罗屿',
  M: '马汀 毛禾 孟屿 苗岚 莫汀 穆禾',
  N: '倪汀 聂禾 宁屿',
  O: '欧汀 欧阳禾',
  P: '潘屿 彭汀',
  Q: '齐禾 钱屿 秦汀',
  R: '任禾 阮屿',
  S: '沈汀 施禾 石屿 宋汀 苏岚',
  T: '谭禾 汤屿 唐汀 陶岚 田禾 童屿',
  W: '万汀 汪禾 王屿 韦岚 魏汀 温禾 吴屿',
  X: '夏汀 向禾 萧屿 谢岚 邢汀 徐禾 许屿',
  Y: '严汀 杨禾 叶屿 尹岚',
  Z: '臧禾 翟屿 张汀 章禾 赵屿 郑岚 钟汀 周禾 朱屿 祝岚 庄汀 卓禾 邹屿 祖汀 左岚',
};

export const contacts: ContactGroup[] = Object.entries(NAMES).map(([title, names]) => ({
  title, items: names.split(' ').map(name => ({ name, avatar: 'assets/sales-icon/avatar.png' })),
}));
