/**
 * What words mean beside certain things: 按 is "to press" where a 门铃 stands in the same part of the sentence, before or
 * behind it. The things are ends of words, so 铃 finds 门铃. Rows stand in the order of pinyin; of one word's the first that
 * fits counts.
 */
const ROWS = `
按 to press: 铃 键 钮 开关 喇叭 遥控器
办 to apply for: 签证 护照 卡 证
办 to hold: 婚礼 派对 晚会 活动 生日
报 to sign up for: 班 课 团
表 form: 填 报名
补 to pay (the difference): 块 元 钱 差价
补 to fill: 牙
补 to patch: 裤子 袜子 轮胎
查 to look up: 词典 字典 资料 生词 地图 网上
拆 to open: 包裹 快递 信 礼物
拆 to pull down: 房子 楼 墙
吵 to wake: 醒
称 to weigh: 斤 公斤 体重 行李
吃 to take: 药 维生素
冲 to make: 咖啡 茶 奶粉
抽 to smoke: 烟
抽 to find: 时间 空 空儿
抽 to draw: 血 奖 签
出 to make: 错
出 to come out: 太阳 月亮 彩虹 锅
出 to pay: 钱 费
出 to publish: 书 专辑
出 to break out in: 汗
传 to send: 文件 资料
吹 to dry: 头发
吹 to blow out: 蜡烛
吹 to play: 笛子 口琴
存 to deposit: 钱 款 银行
打 to play: 球 游戏 麻将 扑克 牌
打 to do: 太极拳 太极
打 to have: 疫苗
打 to hold up: 伞
打 to fight: 架 仗
打 to type: 字 中文 英文 汉字 拼音
打 to knit: 毛衣
打 to tie: 领带
打 to thunder: 雷
打 to crack: 蛋
打 to inject: 麻药 针
打 to take: 车
打 to say: 招呼
打 to fetch: 饭 水
打散 to beat: 蛋
大 loud: 声音 声 嗓门
大 heavy: 雨 雪
大 strong: 风
淡 bland: 味道 菜 汤
倒 to throw out: 垃圾
登 to log in: 账号 邮箱 微信 密码
调 to set: 闹钟
订 to order: 蛋糕 外卖 餐 牛奶 报纸
定 to set: 闹钟 目标
定 to book: 票 酒店 房间 桌子 位子
丢 to throw away: 垃圾
动 to have: 手术
动 to use: 脑 脑子 筷子
堵 blocked: 鼻子 下水道 马桶 水管
断 to be cut off: 电 网 水
发 to pay: 工资 奖金 薪水
发 to hand out: 传单 试卷 作业本
发 to post: 朋友圈 微博 帖子
发 to lose: 脾气
翻 to look through: 抽屉 包 箱子 柜子
翻 to climb over: 墙 山
放 to fly: 风筝
放 to play: 音乐 歌 电影 录音
放 to set off: 鞭炮 烟花
改 to correct: 作业 作文 错 错误 句子
赶 to catch: 车 飞机 火车
刮 to shave: 胡子
挂 to register with: 号 专家 内科
好看 good: 电影 书 小说 电视 节目 剧 片
合 to suit: 口味 脚 身 胃口
回 to reply to: 信 信息 邮件 短信 消息 微信
挤 tight: 鞋
记 to note down: 笔记 日记 账
讲 to speak: 中文 英语 普通话
讲 to explain: 题 语法
讲 to teach: 课
交 to pay: 费 钱 款 税 租 元 块
交 to make (friends): 朋友
交 to hand in: 作业 试卷 论文 报告
接 to answer: 电话
结 to bear: 果 果子
解 to solve: 题 难题 谜 方程 方程式
紧 short: 时间
开 to make out: 发票 证明 收据
开 to bloom: 花 玫瑰 樱花
开 to make: 玩笑
看 to read: 书 报 报纸 小说 信 文章 杂志 课文 新闻
看 to watch: 电影 电视 电视机 电视台 赛 节目 视频 表演 球 剧 片
看 to see: 病 医生 大夫 牙
考 to get: 分
空 free: 位子 座位 房间
扣 to deduct: 钱 分 工资 块 元 押金
拉 to play: 琴 二胡
拉 to draw: 窗帘
领 to collect: 工资 奖 礼物 证 表 钥匙 行李
留 to grow: 胡子 头发
留 to give: 作业
漏 to leave out: 字 题 名字
冒 to give off: 烟 气 泡
抹 to spread: 油 蜂蜜 果酱 奶油 霜 膏
抹 to wipe: 泪 眼泪 桌子 汗
抹 to knock off: 零
拿 to win: 奖 冠军
扭 to sprain: 脚 腰 脖子
浓 strong: 茶 咖啡
拍 to smash: 黄瓜 蒜
配 to get: 眼镜 钥匙
票 vote: 投
铺 to make: 床
起 to get: 疹子 泡
浅 light: 色 颜色
取 to withdraw: 钱 款
全场 everything: 折
认 to admit: 输
洒 to spill: 水 牛奶 汤 茶 咖啡 酒 油
扫 to scan: 码
晒 to post: 朋友圈 照片 自拍
晒 to sit in: 太阳
上 to go to: 厕所 洗手间 医院 超市
烧 to boil: 水
深 dark: 色 颜色
省 to save: 钱 时间 力 力气 电
试 to try on: 衣服 鞋 裙子 裤子 大衣 外套
收 to collect: 费 作业 房租 税 押金
收 to bring in: 衣服 被子
收 to tidy up: 房间 行李 桌子
输 to enter: 密码 数字 名字 号码 地址
刷 to swipe: 卡 身份证
刷 to paint: 墙 漆
刷 to wash: 碗 盘子 锅
刷 to scroll: 手机 视频 微博 朋友圈
摔 to drop: 手机 碗 杯子 杯
送 to deliver: 快递 外卖 货 餐
算 to work out: 题 账
谈 to be in: 恋爱
谈 to go out with: 男朋友 女朋友 对象
谈 to discuss: 生意 价格 工作
烫 to perm: 头发
烫 to iron: 衣服 衬衫
特色 speciality: 今日 菜 店 餐厅
提 to put forward: 意见 建议 要求 问题
填 to fill in: 表 表格
跳 to dance: 舞
停 to be cut off: 电 水 气
投 to send in: 简历
投 to vote: 票
退 to refund: 钱 款 押金
退 to cancel: 票 房间
拖 to mop: 地 地板
洗 to develop: 照片
下 to lay: 蛋
下 to make: 决心
下 to download: 软件 电影 歌
下 to place: 单
消息 message: 回 发 看 看见 看到 收到 的
修 to trim: 眉毛 指甲 头发
押 deposit: 付
烟 cigarette: 抽 根 支 盒 包
养 to grow: 花
摘 to take off: 帽子 眼镜 口罩 手套
招 to recruit: 工 员
招 to wave: 手
招牌 signature: 菜 肉 鱼 面 饭 鸡 鸭 汤
照 to look in: 镜子
重 serious: 病 伤 感冒
重 strong: 口味 味道
转 to transfer: 钱 账
追 to follow: 剧 明星
做 to have: 手术 检查 梦
做 to do: 作业 题 家务 运动 生意
做 to make: 菜 汤 蛋糕 饺子 早餐 午餐 晚餐 早饭 午饭 晚饭
`;

type Row = readonly [meaning: string, things: RegExp];
/** A pattern reads the part of the sentence in which the word stands, with a blank behind each word. */
export const BESIDE_THINGS: ReadonlyMap<string, readonly Row[]> = ROWS.trim()
  .split("\n")
  .reduce((known, row) => {
    const [, word = "", meaning = "", things = ""] = /^(\S+) (.*): (.*)$/.exec(row)!;
    const pattern = new RegExp(`(?:${things.replaceAll(" ", "|")}) `);
    return known.set(word, [...(known.get(word) ?? []), [meaning, pattern]]);
  }, new Map<string, readonly Row[]>());
