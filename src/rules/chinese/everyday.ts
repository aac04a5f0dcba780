/** What people say every day, whatever a lesson is about: right beside the known sentence, and by itself. */

/** What people do, and with what: one rides a 自行车 and wears a 帽子 with verbs of their own. "s" is anybody. */
const DEEDS = `
吃 饭 早饭 午饭 晚饭 早餐 午餐 晚餐 米饭 面包 面条 面 饺子 包子 馒头 鸡蛋 苹果 香蕉 西瓜 葡萄 橘子 水果 菜 蔬菜 肉 牛肉 鸡肉 鱼 蛋糕 糖 巧克力 火锅 药 东西 苦瓜 中国菜
喝 茶 咖啡 水 热水 牛奶 啤酒 酒 红酒 白酒 汤 果汁 可乐 奶茶 红茶 绿茶 粥
做 饭 早饭 午饭 晚饭 菜 饺子 包子 面条 蛋糕 作业 运动 练习 中国菜
看 书 电影 电视 手机 报纸 小说 杂志 新闻 比赛 足球 病 s
听 音乐 歌 故事 新闻 中文歌
读 书 报纸 小说 课文
写 字 汉字 作业 信 书 名字 日记
买 菜 书 水果 苹果 面包 牛奶 鸡蛋 衣服 鞋 裤子 东西 药 车 票 火车票 机票 手机 电脑 礼物 房子 茶 咖啡 水 包 伞
学 汉语 中文 英语 日语 德语 法语 汉字 开车 游泳 跳舞 唱歌 做饭 画画
学习 汉语 中文 英语 日语 历史 法律 经济
说 汉语 中文 英语 日语 普通话 话
打 篮球 网球 羽毛球 乒乓球 排球 电话 游戏
踢 足球 球
玩 游戏 手机
唱 歌 中文歌
坐 火车 地铁 飞机 公交车 公共汽车 出租车 高铁 船
骑 自行车 马
开 车 会 门 窗户 灯
穿 衣服 裤子 裙子 鞋 毛衣 衬衫
戴 帽子 眼镜 手表 手套
带 伞 钱 手机 现金 护照 钥匙 书 词典
用 手机 电脑 现金 筷子 洗衣机
洗 衣服 手 澡 脸 碗
等 车 公交车 s
弹 钢琴 吉他
找 工作 手机 钥匙 s
去 学校 公司 医院 超市 北京 上海 中国 机场 银行 图书馆 商店 公园 药店
喜欢 茶 咖啡 猫 狗 音乐 运动 历史 中国 篮球 足球 电影 s
有 时间 钱 课 事 工作 护照 s 作业 猫 狗 车 票 问题 空 电
过 生日
打扫 房间 屋子 教室
整理 房间 东西
参加 比赛 考试 婚礼 会议 活动
照顾 s
帮助 s
认识 s
问 s
要 茶 咖啡 水 牛奶 菜 汤 钱
不要 茶 咖啡 水 牛奶 钱
`;

/** As a pattern: see wordPatterns.ts. */
export const EVERYDAY_DEEDS = DEEDS.trim()
  .split("\n")
  .map((row) => {
    const [verb, ...things] = row.split(" ");
    return `${verb}(?:${things.join("|")})`;
  })
  .join("|");

const CALLS = "[嘘喂哎嗯哦哇嗨]|哎呀|对不起|不好意思|没关系|请问|糟糕";
/** 我 哥哥 会 做饭， 我 不 会. */
const SHORT =
  "(?:[我你您他她]们?|大家|我[爸妈]妈?)(?:也|都)?(?:不?(?:会|想|要|能|行|知道|去|来)|(?<=[也都])是|不是)";
const ANSWERS =
  "[你您]好|好的?|是的|不是|不|没有|对|谢谢(?:[你您]们?|大家|老师)?|对(?:[我你您他她]们?|大家)来说";
const QUESTIONS =
  "[你您他她]呢|(?:好|行|可以|对)[吗吧]|好不好|对不对|行不行|怎么办|[你您](?:怎么样|觉得呢|说呢)";
const REQUESTS =
  "(?:[你您]|你们|大家)?(?:别|不要)(?:说话|担心|着急|难过|生气|客气|哭|吵|动|笑|怕|走|忘了?)[了啊]?";
export const isSaidEveryDay = (clause: string) => SAID.test(clause);
const SAID = new RegExp(`^(?:${CALLS}|${SHORT}|${ANSWERS}|${QUESTIONS}|${REQUESTS})$`);
