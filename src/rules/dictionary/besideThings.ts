/**
 * What words mean beside certain things: 按 is "to press" where a 门铃 stands in the same part of the sentence, before or
 * behind it. The things are ends of words, so 铃 finds 门铃; "_水" only counts behind the word, "耳朵_" only before it. Rows stand in the order of pinyin; of one word's the first that
 * fits counts.
 */
const ROWS = `
爱 to like to: _吃 _喝 _玩 _看 _笑 _哭 _说 _睡 _唱 _跳 _穿 _迟到
安 to install: _空调 _灯 _窗 _门 _软件 _摄像头 _宽带
按 to press: _一下 _住 _下 _这里 _那里 _这个 _那个 _这儿 _错 铃 键 钮 开关 喇叭 遥控器
熬 to stay up: _得 眼 _通宵 _夜
熬 to hold out: _到 _过 _不住
拔 to pull out: 牙 草 头发
白 in vain: _跑 _等 _忙 _费 _来 _花 _买 _走 _洗 _做
办 to apply for: 签证 护照 卡 证 会员
办 to hold: 婚礼 派对 晚会 活动 生日
包 to provide: _吃 _住 _饭
包 to wrap: 礼物 书皮
报 newspaper: 看_ 份_ 送_
报 to sign up for: 班 课 团
抱 to hold: _瓜 _书 _盒子 _箱子 _花 _枕头 _球 _被子 _着 _在 _住
抱 to pick up: _起 _起来 _回 _回来 _回家 _回去 _走 _进 _过来
暴力 violent: 很_ 挺_ 太_ 真_ 更_ 最_ 特别_ 非常_ 比较_ 有点_ 有点儿_
背 hard of hearing: 耳朵_
背 to learn by heart: 台词 古诗 公式 稿子
边 while: _着
表 form: 填 报名
表 watch: 修 戴 块 走得 停了
冰 ice-cold: _水 _啤酒 _可乐 _饮料 _奶茶 _咖啡 _的
补 to catch up on: _觉 _课
补 to top up: _货 _妆 _差价 _票
补 to build up: _身体 _身子
补 to pay (the difference): 块 元 钱 差价
补 to fill: 牙
补 to patch: 裤子 袜子 轮胎
擦 to put on: _口红 _药 _防晒 _霜 _粉 _油 _香水
菜 vegetables: 卖_ _价 买_ 种_ 切_ 洗_ _市场
插 to jump: _队
插 to plug in: 电 插头 充电器
插 to put in: _在 _进
查 to look up: 词典 字典 资料 生词 地图 网上
差 to be short of: _钱 _人
拆 to open: 包裹 快递 信 礼物
拆 to pull down: 房子 楼 墙
缠 to pester: _我 _妈妈 _爸爸 _他 _她
吵 to wake: 醒
沉 heavy: 很_ 太_ 好_ 真_ 箱子_ 包_
沉 soundly: 睡得_
称 to weigh: 斤 公斤 体重 行李
吃 to take: 药 维生素
充 to top up: _百 _十 _千 _元 _块 _钱 _话费 _卡 会员
冲 to make: 咖啡 茶 奶粉
冲 to rinse: 碗 杯子 马桶 凉
抽 to smoke: 烟
抽 to find: 时间 空 空儿
抽 to draw: 血 奖 签
抽 to pull out: _出 纸巾
出 to make: _声 _声音 错
出 to come up with: 主意 _题 _难题
出 to come out: 太阳 月亮 彩虹 锅
出 to pay: 钱 费
出 to publish: 书 专辑 歌 新书
出 to break out in: 汗
出 to vent: _口气 _恶气 _气
出 to cause: _娄子 _乱子 _岔子
处 to get on with: _得来 _得 _朋友 _对象
传 to spread: _开 _出去 话_ 消息_
传 to send: 文件 资料 讯息 简讯 照片 图 图片 视频 影片 档案 链接 连结 贴图 短信
传统 traditional: 很_ 挺_ 太_ 真_ 更_ 最_ 特别_ 非常_ 比较_ 有点_ 有点儿_
串 skewer: 烤_ 羊肉_
吹 to blow: 风_
吹 to dry: 头发
吹 to blow out: 蜡烛
吹 to play: 笛子 口琴
刺 fishbone: 鱼 鱼肉
刺 thorn: 玫瑰 仙人掌
凑 to get together: _钱 _够 _齐
凑 to lean: _过来 _近 _上
存 to deposit: 钱 款 银行
存 to save: 手机 电脑 文件 照片
搭 to take: 公交 公车 捷运 地铁 车 飞机 船 便车 电梯
打 to turn: 方向盘
打 to play: 比赛 球 游戏 麻将 扑克 牌
打 to fight: 官司 架 仗
打 to sneeze: 喷嚏
打 to yawn: 哈欠
打 to snore: 呼噜 鼾
打 to buy: _酱油
打 to pack: _包
打 to draft: 草稿
打 to have: _交道 疫苗
打 to do: 太极拳 太极
打 to hold up: 伞
打 to type: 字 中文 英文 汉字 拼音
打 to knit: 毛衣
打 to tie: 领带
打 to thunder: 雷
打 to crack: 蛋
打 to inject: 麻药 针
打 to take: 车 _过去
打 to say: 招呼
打 to fetch: 饭 水
打 to fish: _鱼
打 to dish up: _菜
打散 to beat: 蛋
大 strong: 火 太阳 风
大 great: 力气 本事 功劳 胆子
大 old: 年纪 岁数
大 serious: _病 _毛病
大 big: 地方 房子
大 loud: 声音 声 嗓门
大 heavy: 雨 雪
呆 to stay: _在 _着 家里_ 在家_
带 to look after: _孩子 _娃 _孙子 _外孙
带 with: _阳台 _花园 _院子 _泳池 _早餐
带 to lead: _队 _班 _路
淡 bland: 味道 菜 汤
倒 to throw out: 垃圾
倒 to go under: 公司_ 店_ 厂_
登 to log in: 账号 邮箱 微信 密码
点 to light: _蜡烛 _火 _烟 _香 _灯 _蚊香
电 battery: 手机 电脑 平板 充
掉 to lose: _斤 _公斤 _肉
掉 to fall out: _头发 头发_ _牙 _毛
定 to set: 闹钟 目标
定 to book: 票 酒店 房间 桌子 位子
订 to order: 蛋糕 外卖 餐 牛奶 报纸
丢 to throw: _掉 _旁边 _桶 _到 _进 _给 _在 桶
丢 to throw away: 垃圾
动 to touch: _我 _别人 _他
动 to have: 手术
动 to use: 脑 脑子 筷子
读 to study: _大学 _高中 _初中 _小学 _研 _研究生 _博士
堵 jammed: 路上_ 路_ 高速_ 街_ 桥上_ 车_
堵 blocked: 鼻子 下水道 马桶 水管
堵 to be stuck: _在
断 to be cut off: 电 网 水
发 to turn: _苦 _潮 _烫 _软 _黄 _白 _红 _黑 _霉 _酸 _麻 _紫
发 to tremble: _抖
发 to get: _财 _呆
发 to pay: 工资 奖金 薪水
发 to hand out: 月饼 粽子 面包 水果 礼盒 口罩 课本 传单 试卷 作业本 _号 _号码牌 _糖 _红包
发 to post: 朋友圈 微博 帖子
发 to lose: 脾气
翻 to translate: 成_ _成 英文 中文
翻 to turn: 页 _书
翻 to look through: 抽屉 包 箱子 柜子 字典 词典 口袋 书包 冰箱 相册 日记
翻 to climb over: 墙 山
犯 to feel: _困 _懒 _愁
放 to have: _寒假 _暑假 _假 _长假 _年假
放 to fly: 风筝
放 to play: 音乐 歌 电影 录音 动画片 视频 电视剧 新闻 歌曲
放 to set off: 鞭炮 烟花
费 to use a lot of: _电 _水 _油 _时间 _力 _力气 _钱 _脑子 _事
份 : _报告 _工作 _礼物 _文件 _资料 _合同 _报纸 _材料 _心意 _作业 _简历
扶 to hold on to: _着 _住 栏杆 墙
改 to correct: 作业 作文 错 错误 句子
赶 to drive away: _走 _出去 _出来 _出
赶 to rush to finish: _作业 _报告 _论文 _稿子 _工
赶 to catch: 车 飞机 火车 地铁 公交 高铁 船
高 high: 利息 血压 难度 费 费用 电费 水费
搞 to make: _得
告 to sue: 法院 法庭
够 to reach: 伸手 踮 _得着 _不着 _着 _到
刮 to scrape: 车 _花 墙
刮 to shave: 胡子
挂 to register with: 号 专家 内科 _号
挂 to fail: _科 考试_
管 to keep an eye on: _孩子 _他 _她 _你 _我
管 tube: 根_ 支_
惯 to spoil: _着 _坏
规矩 well-behaved: 很_ 挺_ 太_ 真_ 更_ 最_ 特别_ 非常_ 比较_ 有点_ 有点儿_
滚 to boil: 水_ 汤_ 锅_
含 to hold in one's mouth: _着 _口 _了口 糖
好看 good: 电影 书 小说 电视 节目 剧 片
合 to close: _上 _眼
合 to suit: 口味 脚 身 胃口
花 blurred: 眼睛_ 眼_
坏 gone off: 牛奶_ 肉_ 鱼_ 水果_ 苹果_ 菜_ 饭_ 蛋糕_ 面包_ 鸡蛋_ 豆腐_
坏 to upset: 肚子_
灰 dust: 粉笔_ 掸 扫 擦 一层_ 满是_
回 to reply to: 信 讯息 简讯 信息 邮件 短信 消息 微信
活 alive: 还_ 是_ _的 _鱼 _虾
火 heat: _大 _小 关_ 转_ 调_ 收汁
火 popular: 很_ 特别_ 超_ 突然_
挤 to squeeze: _着 _在 _了 _出 _出来 _进 _进去 _上 _上去 _不 _过 _牙膏
挤 to squeeze into: _地铁 _捷运 _公交 _公交车 _车
挤 tight: 鞋 脚
记 to note down: 笔记 日记 账
夹 to catch: 门 手指 尾巴
夹 to put between: 书 面包
件 parcel: 送_ 取_ 寄_ 收_ 派_ 发_
讲 to speak: 中文 英语 普通话
讲 to explain: 题 语法
讲 to teach: 课
讲 to talk on: 电话
交 to pay: 费 钱 款 税 租 元 块
交 to make (friends): 朋友
交 to hand in: 作业 试卷 论文 报告
缴 to pay: 租 费 税 钱 款
叫 to call: 警察 救护车 出租车 计程车 车
接 to fill: _水 _热水 _一杯 _满 桶 盆 壶
接 to connect: _电 _线 _网 _电源 _电脑
接 to catch: _球 _住
接 to answer: 电话
接 to take on: 工作 任务 活 单 项目 生意
结 to bear: 果 果子
解 to solve: 题 难题 谜 方程 方程式
紧 short: 时间
进 to stock: _货 _不到
举 to give: _例 _例子 _个例子
卡 slow: 手机_ 电脑_ 网_ 视频_ 游戏_ 信号_ 画面_
卡 to jam: _纸
开 to drive: 车
开 to make out: 发票 证明 收据
开 to bloom: 花 玫瑰 樱花
开 to make: 玩笑
看 to watch: 日出 日落 下棋 烟花 热闹 电影 电视 电视机 电视台 赛 节目 视频 表演 球 剧 影片 大片 动画片 纪录片
看 to read: 菜单 说明书 通知 短信 日记 书 报 报纸 小说 信 文章 杂志 课文 新闻
看 to look after: _门 _孩子 _家 _行李 _包 _店 _摊
看 to depend on: _情况 _天气 _心情 _缘分
看 to see: 病 医生 大夫 牙
考 to get into: _上 _进 _大学 _研 _研究生
考 to get: 分
靠 to rely on: _自己 _父母 _他 _她 _你 _朋友 _大家 _别人 _努力 _运气
科学 scientific: 很_ 挺_ 太_ 真_ 更_ 最_ 特别_ 非常_ 比较_ 有点_ 有点儿_
空 empty: _了十 _了百
空 free: 位子 座位 车位
扣 to deduct: 钱 分 工资 块 元 押金 薪水 奖金
苦 hard: 日子 生活 工作
困难 difficult: 很_ 挺_ 太_ 真_ 更_ 最_ 特别_ 非常_ 比较_ 有点_ 有点儿_
拉 to have the runs: _肚子
拉 to add: _群 _进
拉 to play: 琴 二胡
拉 to draw: 窗帘
辣 hot: 太阳 嘴_
烂 terrible: 成绩_ 电影_ 英文_ 英语_ 服务_ 天气_ 运气_
老 tough: 肉_ 牛排_
礼貌 polite: 很_ 挺_ 太_ 真_ 更_ 最_ 特别_ 非常_ 比较_ 有点_ 有点儿_
理 to take notice of: _我 _你 _他 _她 _人 没人_ 不_
理 to cut: _发 _头发
理想 ideal: 很_ 挺_ 太_ 真_ 更_ 最_ 特别_ 非常_ 比较_ 有点_ 有点儿_
连 to connect: _上 _网 _蓝牙 _电脑
凉 cold: 馒头_ 包子_ 肉_ 豆浆_ 牛奶_ 手_ 脚_ 菜_ 饭_ 汤_ 茶_ 水_ 粥_ 面_ 咖啡_
淋 to drizzle: _蜂蜜 _酱汁 _油 _醋 _汁 _酱 _酱油 _豉油 _柠檬汁
灵 to work well: 刹车_ 煞车_ 鼻子_ 机器_ 药_ 按钮_ 信号_
领 to adopt: _猫 _狗 _小猫 _小狗
领 to collect: 工资 奖 礼物 证 表 钥匙 行李
流 to run: _鼻涕 _鼻血 _口水 _鼻水
流 to bleed: _血
留 to keep: _位 _位子 _座位 _座 _饭 _菜 _一份
留 to grow: 胡子 头发
留 to give: 作业
留 to leave: _名字 _电话 _号码 _纸条 _字条 _地址 _言
漏 to leave out: 字 题 名字
码 to stack: _在 _得 _好 _整齐
毛 mould: 长_
矛盾 torn: 很_ 挺_ 太_ 真_ 更_ 最_ 特别_ 非常_ 比较_ 有点_ 有点儿_
冒 to give off: 烟 气 泡
美 pleased: 心里_
磨 to pester: _他 _她 _我 _你 _妈妈 _爸爸 _半天
磨 to sharpen: _刀
磨 to grind: _豆 _咖啡 _粉 _面
磨 to rub sore: 脚_ _脚 鞋
抹 to spread: 油 蜂蜜 果酱 奶油 霜 膏
抹 to wipe: 泪 眼泪 桌子 汗
抹 to knock off: 零
末 minced: 蒜_ 肉_ 葱_ 姜_ 椒_
拿 to win: 奖 冠军
闹 to have: _肚子
闹 to throw: _脾气
念 to study: _大学 _高中 _小学 _国中 _研究所 _书 哪里_
牛 amazing: 真_ 太_ 你_ 很_ 好_
扭 to sprain: 脚 腰 脖子
浓 strong: 茶 咖啡
弄 to make: _得 _饭 _吃的 早餐 晚餐
弄 to get: _到
拍 to smash: 黄瓜 蒜
排 to queue: 队
排 to arrange: _班 _座位 _时间 _日程 _课
牌 card: 打_ 玩_ 洗_ 张_
派 pie: 苹果_ 蛋黄_
跑 to go: _趟 _银行 _医院 _超市
赔 to lose: 生意 _本
配 to get: 镜 眼镜 _副 钥匙
配 to go with: 饭 粥 稀饭 酒 啤酒 面包
批 to approve: _假 假_ 申请 报告
批 to mark: 作业 卷子 试卷
皮 naughty: _猴子 _小子 孩子_ 儿子_ 弟弟_ 太_
片 film: 部_ 拍_ 看_
票 vote: 投
拼 to share: _车 _单 _桌 _房
拼 to go all out: 很_ 太_ 这么_ 那么_ _了
铺 to make: 床
起 to get: 疹子 泡
起 to come up: _风 _雾
气 to annoy: _我 _他 _她 _你 _妈妈 _爸爸 _人
牵 to lead: _狗 _牛 _马 _羊
牵 to push: _车 _自行车 _脚踏车 _去修
浅 light: 色 颜色
强 better: 比
抢 to fight to: _着
巧 skilful: 手_ 嘴_
请 to ask for: 假
取 to give: _名字 _名 _外号
取 to withdraw: 钱 款
圈 lap: 跑 操场 绕 走
全场 everything: 折
群 chat group: 微信 _里 _主 进_ 拉_ 发_ 退_
让 to give up: _座 _位 _位子 _座位
热 to heat up: _一下 _饭 _菜 _剩
认 to admit: 输
认 to accept: _了
撒 to sprinkle: _盐 _糖 _葱花 _胡椒 _粉 _葱 _香菜 _芝麻
洒 to spill: 水 牛奶 汤 茶 咖啡 酒 油
塞 to be stuck: _在
塞 blocked: 鼻子_ 水管_
塞 jammed: 公路_ 路上_ 路_ 高速_ 桥上_ 市区_
散 to end: 会_ 电影_ _会 _场
扫 to scan: 码
扫 to glance: 眼
色 colour: 颜_
晒 to post: 朋友圈 照片 自拍
晒 to sit in: 太阳
上 to put on: _药 _妆 _色 _油漆 _漆
上 to go to: 厕所 洗手间 医院 超市
上 to get into: _志愿
烧 to heat: 锅_ 锅 _热
烧 fever: 退 高_ 低_
烧 to have a fever: 度 孩子_ 宝宝_
烧 to boil: 水
深 dark: 色 颜色
身体 health: 注意 保重 要紧 好 健康 怎么样 不错 差 爷爷_ 奶奶_
生 to gather: _灰 _灰尘 _锈
生 to light: _火 _炉子 _炉
省 to save: 钱 时间 力 力气 电
试 to try on: 衣服 鞋 裙子 裤子 大衣 外套
收 to reduce: _干 _汁
收 to charge: _元 _块
收 to collect: 费 作业 房租 税 押金
收 to bring in: 衣服 被子
收 to tidy up: 房间 行李 桌子 碗筷 碗 玩具
手 hand: 举
受 to suffer: _委屈 _气 _苦 _罪 伤
瘦 lean: _肉
输 to enter: 密码 数字 名字 号码 地址
熟 ripe: 瓜 果 桃 梨 莓 蕉 橘 葡萄 芒果 番茄 西红柿 柿子 枣
刷 to swipe: 卡 身份证
刷 to paint: 墙 漆
刷 to wash: 碗 盘子 锅
刷 to scroll: 手机 视频 微博 朋友圈
摔 to slam: _门
摔 to drop: 手机 碗 杯子 杯
丝 shreds: 切_ 切成_ 肉_ 土豆_ 萝卜_ 胡萝卜_ 姜_ 葱_ 黄瓜_ 鸡_
送 to deliver: _件 _奶 _水 _报 _报纸 快递 外卖 货 餐
送 to see off: 机场 车站 楼下 门口 客人
酸 sore: 腰_ 背_ 腿_ 胳膊_ 肩膀_ 脖子_ 眼睛_ 鼻子_ 手_ 脚_
算 to be considered: _好 _是 _不错 _便宜 _快 _大 _熟 _贵 _远 _近
算 to work out: 题 账
摊 stall: 鞋_ 早点_ 水果_ 小吃_ 菜_ 书_ 烧烤_ 摆_ 夜市_ _上 卤味_ 面_ 早餐_ 饮料_ 鸡排_
谈 to be in: 恋爱
谈 to go out with: 男朋友 女朋友 对象
谈 to discuss: 生意 价格 工作
探 to stick out: _出 _头
糖 sweet: 颗_ 吃_ 包_ _纸 喜_
烫 to perm: 头发
烫 to iron: 衣服 衬衫
烫 to blanch: 排骨 青菜 面
烫 to burn: _到 _伤 _着 舌头 _红
套 to trick out of: _话
特色 speciality: 今日 菜 店 餐厅
提 to put forward: 意见 建议 要求 问题
填 to fill in: 表 表格
挑 picky: 嘴_ 很_ 太_
条 strips: 切_ 切成_
调 to turn: _大 _小 _低 _高 声音 音量
调 to mix: _馅 _酱 _汁 _料
调 to swap: _班 _课 _座位 _休
调 to set: 闹钟
跳 to dance: 舞
停 to be cut off: 电 水 气
挺 to support: _你 _我 _他 _她
挺 to stick out: _起 _胸
通 to get through: 电话_ 打_
通 to unblock: 马桶 下水道
头 first: _回
投 to put in: _钱 _硬币
投 to send in: 简历
投 to vote: 票
退 to step back: _步 往后_ _后 _一步 _两步
退 to go down: 烧_ _烧
退 to leave: _群 _学
退 to refund: 钱 款 押金
退 to cancel: 票 房间
拖 to mop: 地 地板
脱 to peel: _皮
网 internet: 没_ 断_ 连_ 上_ 有_ _卡 _慢 _速
危险 dangerous: 很_ 挺_ 太_ 真_ 更_ 最_ 特别_ 非常_ 比较_ 有点_ 有点儿_
味 smell: 闻 股_
窝 to curl up: _在
卧 to poach: 蛋
洗 to clean: 牙 车
洗 to develop: 照片
下 down: 朝_ 往_ 向_
下 to put in: _锅 _糖 _盐 _葱 _虾 _鱼 _豆腐 _粉 _馄饨 _汤圆 _花椒 _料 _姜 _蒜 _面条 _饺子 _肉 _菜 _米
下 to lay: 蛋
下 to make: 决心
下 to download: 软件 电影 歌
下 to place: 单
下 to get off: _错
现实 realistic: 很_ 挺_ 太_ 真_ 更_ 最_ 特别_ 非常_ 比较_ 有点_ 有点儿_
线 cable: 充电_ 数据_ 网_ 电_ 耳机_
线 line: 地铁 号_
香 soundly: 睡_ 睡
想 to think of: _名字 _理由 _借口 _主意 _题目
消息 message: 回 发 看 看见 看到 收到 的
小 quiet: 声音_ _声
小 light: 雨_ 雪_ 风_
谢 to wither: 花_
修 to trim: 刘海 眉毛 指甲 头发
削 to sharpen: 铅笔
押 deposit: 付
哑 hoarse: 嗓子 声音 喊_
烟 cigarette: 抽 根 支 盒 包
养 to nurse: _病 _伤 _身体 _好
养 to support: _家 _活 _孩子
养 to grow: 花
一身 a suit of: 衣服 衣裳 西装 新衣 黑衣 制服 打扮 行头 运动服 校服 礼服
一 : 鼻子_ 心里_ 眼前_ 心头_
艺术 artistic: 很_ 挺_ 太_ 真_ 更_ 最_ 特别_ 非常_ 比较_ 有点_ 有点儿_
油 greasy: 太_ 很_ 有点_ 好_ 有点儿_
油 petrol: 车_ _箱 汽车
晕 to faint: _过去 _倒
宰 to rip off: 人 客 顾客
早点 breakfast: _摊 _铺 _店 吃_ 买_ 卖_
摘 to take off: 镜 戴 帽子 眼镜 口罩 手套
张 to open: _嘴 _着嘴
招 to attract: _人 _蚊子 _虫
招 to recruit: 工 员
招 to wave: 手
招牌 signature: 菜 肉 鱼 面 饭 鸡 鸭 汤
找 to give change: _零 _钱 _你四 _您
照 to look in: 镜子
织 to knit: 毛衣 围巾 帽子 手套
重 serious: 病 伤 感冒
重 strong: 口味 味道
煮 to cook: 饭 _菜 晚餐 晚饭 午饭
抓 to scratch: _破 _坏 _伤 _痒 痒 沙发 墙
专业 professional: 很_ 挺_ 太_ 真_ 更_ 最_ 特别_ 非常_ 比较_ 有点_ 有点儿_
转 to transfer: 钱 账
装 to install: 空调 软件 窗 门 宽带 灯
装 to pretend: _睡 _病 _傻 _可怜 _没 _不 _听 _作 _懂
装 to put in: _进 _在 _满
追 to follow: 剧 明星
追 to court: 女生 男生 女孩 姑娘
自然 natural: 很_ 挺_ 太_ 真_ 更_ 最_ 特别_ 非常_ 比较_ 有点_ 有点儿_
走 to have: _运 _好运
做 to make: 面条 面条儿 包子 衣服 裙子 菜 汤 蛋糕 饺子 早餐 午餐 晚餐 早饭 午饭 晚饭
做 to have: 手术 检查 梦
做 to do: 作业 题 家务 运动 生意
`;

/** Between a word and its thing: 接 一 大 杯 水, 耳朵 有点 背. */
const LIGHT =
  "(?:(?:一点儿?|一些|一下|[上了过着个点些大小新旧好我你他她杯碗瓶份盘锅盆桶袋盒包条只件本张块片勺串]|(?:[一两二三四五六七八九十几半每这那]+|\\d+)(?: \\S)?) )*";
const ADVERBS =
  "(?:(?:[都也又就还很太真更最不没好已一会快变]|已经|有点儿?|突然|特别|非常|一直|老是|越来越|怎么) )*";
/** A pattern reads the part of the sentence in which the word stands, with a blank behind each word. */
function patternOf(things: readonly string[]) {
  const behind = things.filter((thing) => thing.startsWith("_")).map((thing) => thing.slice(1));
  const before = things.filter((thing) => thing.endsWith("_")).map((thing) => thing.slice(0, -1));
  const anywhere = things.filter((thing) => !thing.includes("_"));
  return new RegExp(
    [
      ...(behind.length > 0 ? [`_ ${LIGHT}\\S*(?:${behind.join("|")}) `] : []),
      ...(before.length > 0 ? [`(?:${before.join("|")}) ${ADVERBS}_`] : []),
      ...(anywhere.length > 0 ? [`(?:${anywhere.join("|")}) `] : []),
    ].join("|"),
  );
}

type Row = readonly [meaning: string, things: RegExp];
export const BESIDE_THINGS: ReadonlyMap<string, readonly Row[]> = ROWS.trim()
  .split("\n")
  .reduce((known, row) => {
    const [, word = "", meaning = "", things = ""] = /^(\S+) (.*): (.*)$/.exec(row)!;
    return known.set(word, [...(known.get(word) ?? []), [meaning, patternOf(things.split(" "))]]);
  }, new Map<string, readonly Row[]>());
