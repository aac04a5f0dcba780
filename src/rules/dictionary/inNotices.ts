/**
 * What small words mean in notices, bills, letters, recipes and timetables, which say things as nobody speaks: 于 三月 五 日
 * 前, 九 时 开始, 将 回条 交 给 老师. Words that are only written there stand in data/notices.txt.
 */

import { lookUpIn } from "../lists.ts";
import { isSurname } from "./names.ts";
import { counts, isEdge, type Likely, type Near, PEOPLE } from "./near.ts";

const CLOCK = /_ (?:(?:上午|下午|中午|晚上|凌晨|早上) )?(?:[一二三四五六七八九十零两]+|\d+) [点时]|_ \d+:\d+/;
const DAY =
  /_ (?:\S+ )?(?:\S*[月日周]|周.|星期.|礼拜.|\d+|[当今明次即]日|今晚|假日|平日|年底|月[底初中]|期限)(?: |$)/;

/** 九 时, 17 时 30 分. */
const isHour = ({ before }: Near) => /^(?:[一二三四五六七八九十零两]+|\d+)$/.test(before);
/** 将 回条 交 给 老师: 将 stands for 把. */
const isTaken = ({ before, after, behind: [, next = ""], rest, kindOf }: Near) =>
  !/^(?:即|必)$/.test(before) &&
  after.length > 1 &&
  /^(?:noun|)$/.test(kindOf(after)) &&
  !/[于在由]$|^(?:继续|陆续|全面|另行|于)/.test(after) &&
  !isEdge(next) &&
  rest.slice(1).some((word) => kindOf(word) === "verb");
/** 机车 行, 水电 行: not 这 车 行 吗. */
export const SHOP =
  /(?:机车|脚踏车|汽车|单车|水电|五金|彩券|珠宝|乐器|电器|钟表|眼镜|轮胎|木材|建材|中药|西药|茶叶|文具|家具|窗帘|灯饰|皮鞋|礼品|冷气|电脑|当铺|不动产|拍卖|洋) _ (?!吗|不|吧|了|啊|的)/;
/** 我 行 建设路 支行. */
export const BANK = /^(?:\S+ )?[我贵] _ .*(?:支行|分行|客户|贷款|信用卡|业务|账户)/;
/** 加 水 没 过 排骨. */
export const COVERS = /_ 过 (?:排骨|食材|鸡肉|牛肉|面条|肉|菜|米|鸡蛋|豆子)/;
const isInBrackets = ({ before, after }: Near) => /^[(（]$/.test(before) && /^[)）]$/.test(after);

/** What stands behind another word as its last part: 通知 单, 保管 费, 强制 险. */
const LAST_PARTS = `
单 form
表 list
科 section
额 amount
险 insurance
所 office
柜 locker
区 area
案 case
键 key
部 department
口 entrance
台 stand
`;
const isLastPart = ({ before, after, kindOf }: Near) =>
  /^\p{Script=Han}{2,}$/u.test(before) &&
  !counts(before) &&
  /^(?:noun|)$/.test(kindOf(before)) &&
  (isEdge(after) || /^[\p{Script=Han}]{2,}$|^[的在和及或为已将请于可不]$/u.test(after));
const lastParts = Object.fromEntries(
  LAST_PARTS.trim()
    .split("\n")
    .map((line) => line.split(" ") as [string, string])
    .map(([word, meaning]) => [word, [[meaning, isLastPart]] as readonly Likely[]]),
);

const ROWS: Readonly<Record<string, readonly Likely[]>> = {
  于: [
    ["at", CLOCK],
    ["at", /_ (?:\S+ )?\S*[年月]底/],
    ["on", DAY],
  ],
  时: [["o'clock", isHour]],
  前: [
    [
      "first",
      /(?:^|每月 |每天 |每人 |的 )_ (?:[一二两三四五六七八九十百]+|\d+) (?:笔|项|排|班|期|集|站|组) /,
    ],
    ["before", /(?:^| )(?:半|分|时|刻|\d+) _ /],
    [
      "before",
      ({ before, after, kindOf }) =>
        kindOf(before) === "verb" && before.length > 1 && !/^[一面方来往]/.test(after),
    ],
    ["in front of", /(?:站牌|门口|柜台|\S\S[处台口楼]) _ /],
  ],
  将: [["", isTaken]],
  可: [
    ["can", /_ (?:携|自|另|代|免|延|享|凭|电|线上)\S* /],
    // 冠军 可 得 机车, but 那 可 得 抓紧.
    [
      "can",
      ({ behind: [after, next = ""], kindOf }) => after === "得" && !/^(?:verb|adj|adv)$/.test(kindOf(next)),
    ],
    [
      "can",
      ({ before, after, behind: [, next = ""], kindOf }) =>
        isEdge(before) &&
        after.length === 1 &&
        kindOf(after) === "verb" &&
        !/^[是有没要会能得来说]$/.test(after) &&
        kindOf(next) === "noun",
    ],
    [
      "can",
      /^(?:亦 |也 )?_ (?:[至向于刷搭乘凭持选打拨改迁报养停租借寄退换领]|报税|使用|于|选择|申请|以|自行|享|免|直接|在) /,
    ],
  ],
  等: [
    // 发烧、咳嗽 等 症状.
    [
      "and so on",
      ({ before, after, follows, kindOf }) =>
        follows("、") &&
        !isEdge(before) &&
        after.length > 1 &&
        !PEOPLE.has(after) &&
        kindOf(after) === "noun",
    ],
    [
      "and so on",
      ({ before, after, follows, kindOf }) =>
        follows("、") &&
        !isEdge(before) &&
        kindOf(before) !== "verb" &&
        after !== "的" &&
        kindOf(after) !== "verb" &&
        !counts(after),
    ],
  ],
  由: [["from", /_ \S+ (?:登陆|出发|开往|发车|上车|进入|入口|出口)/]],
  度: [["unit", ({ follows }) => ["电", "用电", "电表", "度数"].some(follows)]],
  得: [
    ["to get", ({ before, after, kindOf }) => before === "可" && !/^(?:verb|adj|adv)$/.test(kindOf(after))],
    ["may", /(?:并|亦|始|方) _|^_ [于向以]/],
  ],
  单: [["slip", /持 _/]],
  到: [
    [
      "to",
      new RegExp(
        `(?:[一二三四五六七八九十百两\\d]+) _ (?:[一二三四五六七八九十百两]+|\\d+) (?:[度级天个年月人]|小时|分钟|公里|毫米|倍|成) `,
      ),
    ],
    ["", /(?:打扰|影响|吵|伤害|帮助|联系|感受|接触) _ [我你他她您]/],
  ],
  倒: [["to pour", /_ (?:回|入|进)/]],
  表示: [["to say", ({ after }) => /^[，,：:]$/.test(after)]],
  遭: [["by", /_ .*(?:伤|撞|砸|骗|偷|罚|捕|咬)/]],
  出: [["to be out", /(?:账单|成绩|结果|名单) (?:\S+ )?_ (?:了 )?$/]],
  文明: [["politely", ({ after, kindOf }) => kindOf(after) === "verb"]],
  期: [["phase", /(?:^| )[一二三四五] _ (?:工程|项目|建设)/]],
  凡: [["every", /^_ /]],
  订: [["to be set", /_ [于在] /]],
  指定: [["designated", /_ (?:的 )?(?:位置|地点|时间|场所|医院|银行|地方|座位)/]],
  小儿: [["my son", /_ .*(?:结婚|婚礼|喜宴|婚宴|满月|周岁)/]],
  放: [["to add", /(?:葱|糖|盐|辣|辣椒|香菜|酱油|蒜) .*_ $/]],
  开车: [["to leave", ({ rest }) => rest.some((word) => /检票|发车|进站/.test(word))]],
  日: [
    ["day", /(?:^| )一 _ (?:\S+ )?(?:[一二两三四几]|\d+) [次回]/],
    ["day", /(?:\d+|[七十]) _ (?:内|鉴赏期|之内)/],
  ],
  起: [
    ["from", /(?:元旦|国庆|春节|今年|明年|本月|下月|次月|即日|当日|学期|今早|今晚|上午|下午) _/],
    ["and up", /[折元块] _/],
  ],
  号: [
    ["number", /隔 \S+ _|过号/],
    ["number", /(?:国道|省道|县道|高速|公路|决议|文件|机组|公告|令|考场|病房|诊室|窗口|柜台) (?:第 )?\S+ _/],
    ["number", /(?:排|投 给|选) \S+ _/],
    ["number", /(?:[路街段巷弄]|大道) (?:\S+ )?_/],
    ["number", ({ before, follows }) => counts(before) && (follows("号码") || follows("编号"))],
  ],
  段: [
    ["piece", /(?:成|葱) (?:小 )?_/],
    ["section", /(?:[路道街]|大道) \S+ _/],
  ],
  巷: [["lane", /\d+ _|[路街段] .*_/]],
  弄: [["alley", /\d+ _ \d/]],
  里: [
    ["", /_ 小区/],
    ["neighbourhood", /[区镇市乡] \S+ _ (?:\d|\S+ 邻)/],
  ],
  一: [["Monday", isInBrackets]],
  二: [["Tuesday", isInBrackets]],
  三: [["Wednesday", isInBrackets]],
  四: [["Thursday", isInBrackets]],
  五: [["Friday", isInBrackets]],
  六: [["Saturday", isInBrackets]],
  敬礼: [["yours faithfully", ({ follows }) => follows("此致")]],
  谢绝: [["not allowed", /^_ /]],
  尊敬: [["dear", /^_ 的/]],
  圣诞: [["birthday", /(?:妈祖|神|公|菩萨|观音|帝君|圣母|玉皇\S*|娘娘|王爷|佛祖|大帝) _/]],
  香: [["incense", /(?:炷|支|枝|点|烧|持|插|拿) _/]],
  清香: [["incense", /(?:炷|支|枝) _/]],
  点: [
    ["point", /规模 \S+ _/],
    ["to light", /_ (?:\S+ )?\S*(?:明灯|安灯|岁灯) /],
  ],
  府: [["family", /^(?:\S+ )*[王陈林李张黄吴刘蔡杨许郑谢郭洪曾邱廖赖周徐苏叶庄吕江何罗高潘简朱] _ /]],
  接: [["to receive", /_ .*通知 /]],
  受: [["because of", /_ .*影响/]],
  内: [["within", /(?:[天年月日周]|小时|分钟|星期) _/]],
  下: [
    ["to put in", /_ (?:蛋液|面条|饺子|肉片|锅 )/],
    ["next", /(?:^|[^天月年周 ] )_ (?:月底|月初|学年|学期|周|星期|礼拜|周.|星期.) /],
  ],
  开: [["to leave", /\d _ (?:\d|$)/]],
  回: [["to reply", /退订 _/]],
  请: [
    [
      "please",
      ({ before, after, kindOf }) =>
        isEdge(before) && after.length > 1 && /^(?:verb|adv|adj)$/.test(kindOf(after)) && after !== "大家",
    ],
    ["please", /_ (?:各|每|所有|需|需要|家长|同学|旅客|乘客|住户|民众|用户|顾客) (?!吃饭|喝)/],
  ],
  处: [
    ["to fine", /_ .*(?:元|罚款|罚锾)/],
    ["office", /(?:[务记案名费诊]|登记|报名|住院|办公|联络) _/],
  ],
  熟: [["ripe", /(?:柿子|香蕉|芒果|西瓜|葡萄|桃子|水果|果子|木瓜) (?:都 |已经 |快 )?_/]],
  底: [["background", /[白红蓝] _/]],
  充满: [
    [
      "to charge fully",
      ({ after, follows }) => after === "电" || (follows("充电") && /^(?:后|了|)$/.test(after)),
    ],
  ],
  高: [["at most", /^最 _ 可/]],
  馆: [["library", ({ follows }) => follows("图书") || follows("借阅") || follows("图书馆")]],
  许: [["about", /[时分点] _/]],
  排: [["row", /\d _ \d/]],
  院: [["hospital", /(?:本|贵|该|来|出|转|到|返) _/]],
  部: [
    [
      "department",
      ({ before, kindOf }) => before.length > 1 && !counts(before) && /^(?:noun|)$/.test(kindOf(before)),
    ],
  ],
  码: [["code", /(?:QR|健康|条|验证|乘车|付款|收款|取件) _/]],
  行: [
    ["shop", SHOP],
    ["bank", BANK],
  ],
  自: [["from", /_ (?:\S+ )+起/]],
  电: [["to call", /(?:请|洽) _ /]],
  附: [["with", /^_ /]],
  装: [["to install", /(?:热水器|空调|冷气|灯|监视器|路由器|网络|网路) (?:\S+ )*_/]],
  太太: [["Mrs", ({ before }) => isSurname(before)]],
  笔: [["", ({ before }) => counts(before)]],
  亲: [["in person", /_ (?:洽|取|领|送)/]],
  挂号: [["registered mail", /_ (?:寄|邮寄|函|信)/]],
  采: [["to use", /_ (?:现场|线上|预约|实名|网路|网络)/]],
  规模: [["magnitude", /_ (?:[一二三四五六七八九]|\d)/]],
  提示: [["note", /(?:过敏|安全|风险|友情) _/]],
  证明: [["certificate", /(?:本|该|张|份|开|单位|公司|收入|工作|在职|在读|在学) _/]],
  食谱: [["menu", /(?:周|日|月|幼儿园|午餐) _/]],
  早晚: [["sooner or later", /_ (?:会|要|得|都|有)/]],
  开封: [["to open", /_ (?:后|前|之后|以后)|未 _|已 _/]],
  久: [["for a long time", ({ after, kindOf }) => kindOf(after) === "verb"]],
  站: [["to stand", /(?:久|不要|请勿|别|勿) _/]],
  贵: [["your", /_ (?:子弟|公司|单位|客户|国|家长|读者|用户|[校店府院社厂部所])/]],
  套餐: [["plan", ({ around, follows }) => /流量|通话|本月|话费|月租|上网/.test(around) || follows("流量")]],
  兆: [["megabyte", /每 _ |\d _ /]],
  半天: [["half a day", /_ (?:房费|假|班|课|时间)|(?:只|营业|只 开|上班|开诊) _/]],
  会: [["will", /_ (?:电话|尽快|主动|另行|派人|派员) /]],
  饭店: [["hotel", /(?:山上|海边|度假|星级|五星) _|_ (?:业者|房间|房型|大厅|柜台)/]],
  创: [["to reach", /_ .*新[高低]/]],
  角: [
    ["ten cents", /(?:罚款|收取?|付|每\S*|共|元) (?:\S+ )?_/],
    ["ten cents", /[涨跌降元块] \S+ _/],
  ],
  收: [["to thicken", /汁 (?:\S+ )?_/]],
  没: [["to cover", COVERS]],
  上: [
    ["on it", /^_ 有/],
    ["on", /在 高速 _/],
    ["yours", ({ before, after }) => /^\s+$/.test(before) && isEdge(after)],
    ["to go to", /_ (?:官网|网站|官方网站) /],
    ["to have", /_ (?:体育|音乐|美术|数学|英文|英语|语文|国语|钢琴|游泳|舞蹈|补习)课/],
  ],
  看: [
    ["to see patients", ({ follows, after }) => after === "到" && (follows("挂号") || follows("门诊"))],
    ["to visit", /(?:回|到) \S+ _ (?:您|你|爷爷|奶奶|爸妈|老师) $/],
  ],
  启: [["yours sincerely", ({ after }) => isEdge(after)]],
  投入: [["to invest", /_ .*(?:资源|资金|经费|亿|万)/]],
  千秋: [["birthday", /圣诞 _/]],
  应付: [["due", /_ (?:金额|款项|费用|总额|利息)/]],
  临时: [["at short notice", ({ after, kindOf }) => kindOf(after) === "verb"]],
  推动: [["to promote", /_ (?!.*(?:轮椅|车|门|机器))\S+/]],
  走: [["to take", /_ (?:楼梯|电梯|高速|国道|小路|人行道)/]],
  台: [["", ({ before, after }) => counts(before) && isEdge(after)]],
  足: [
    ["in full", /(?:缴|未缴|付|交|补) _/],
    ["enough", /存 _/],
  ],
  项目: [["item", /_ 包括|检查 _/]],
  法: [
    [
      "law",
      /(?:消防|劳动|劳基|交通|婚姻|选举|环保|刑|民|税|保险|公寓 大厦|教育|食品 安全|依|违反|触犯|根据|按照) _/,
    ],
  ],
  反映: [
    [
      "to report",
      /(?:住户|居民|业主|用户|家长|民众|市民|乘客|旅客|顾客|学生|网友|读者|村民|员工|有人|大家|你们?|您|[向跟] \S+) (?:\S+ )?_|_ (?:问题|情况|意见)/,
    ],
  ],
  望: [
    [
      "to hope",
      ({ before, after, kindOf }) =>
        isEdge(before) &&
        (kindOf(after) === "verb" ||
          PEOPLE.has(after) ||
          /^(?:各|周知|谅解|理解|批准|查收|知悉|予以|能|请|早日)/.test(after)),
    ],
  ],
  如: [
    ["if", /(?:时|后|内|间|期间|用户|乘客|住户|家长|客户|顾客|学生|业主|旅客|您|你) _ (?!下|上|此|同|何)/],
  ],
  表: [["meter", /(?:[水电气]|瓦斯|[抄查换装按]) _|[水电气]费.* _ (?:计|收|读)/]],
  交: [["to hand in", /_ (?:至|给|到|回|由) /]],
  加入: [["to add", /_ (?:\S+ )*\S*[抽酒汁丝片丁末段粒块米面豆瓜虾鱼菇笋茶冰粉精叶料] /]],
  经: [["after", /^_ .*(?:研究|讨论|决定|协商|调查|审核|批准|确认|评选|检查)/]],
  给: [["to", /交 回 _|退 回 _|转 交 _|送 回 _/]],
  与: [["with", /_ \S+ (?:联系|联络|确认|沟通|会合|见面|合作|讨论|商量|分享|同行) /]],
  所: [["", ({ after, behind: [, next = ""], kindOf }) => kindOf(after) === "verb" && !isEdge(next)]],
  搭: [["to take", /改 _|_ \S+ (?:路|号|线)/]],
  醒: [["to rest", ({ follows }) => follows("面团") || follows("面粉")]],
  通过: [
    [
      "by means of",
      ({ rest, kindOf }) =>
        rest.length > 1 &&
        kindOf(rest[0]!) === "noun" &&
        rest.slice(1).some((word) => kindOf(word) === "verb"),
    ],
  ],
  高速: [["motorway", /[上下在走] (?:了 )?_|_ (?:上|路口|出口|入口|堵|公路) /]],
  发出: [["to leave", /从 \S+ _ $/]],
  特: [["specially", /_ (?:备|此|邀|设|请|聘)/]],
  为: [["to be", /本 [件品店校院] _|(?:一律|均|皆|多) _/]],
  提起: [["to file", /_ (?:上诉|诉讼|公诉|告诉)/]],
  发: [["to rise", ({ follows, after }) => follows("面团") && /^(?:到|至|好|酵)/.test(after)]],
  科: [["department", /[本各该] _/]],
  现场: [
    [
      "on site",
      ({ after, kindOf }) =>
        kindOf(after) === "verb" || /^(?:挂号|报名|留观|购票|领取|取号|缴费|登记|办理)$/.test(after),
    ],
  ],
  名: [["", /(?:多|数|几|两|[一二三四五六七八九十]) _ /]],
  编号: [["number", ({ before, after }) => !isEdge(before) && !/^[了好]$/.test(after)]],
  着: [["to wear", /(?:请|须|应|需) _ /]],
  指示: [["instructions", /(?:依|依照|按|按照|听从|遵照|遵守) (?:\S+ )?_/]],
  待: [
    ["to await", /_ (?:\S+ )?中 $|故障 _|_ \S+ 后/],
    ["to await", /[仍尚有] _ /],
  ],
  口: [["corner", /[街路巷] _/]],
  时刻: [["time", /(?:详细|发车|列车|渡轮|公车|开船|班车) _/]],
  该: [
    ["this", ({ after }) => /^[名位案项款班批]$/.test(after)],
    ["this", /_ (?:区域|地区|公司|路段|产品|男子|女子|活动|项目|商品|校|院|店|车) /],
  ],
  抬头: [["name on the receipt", /(?:发票|收据) _/]],
  // In the kitchen.
  闷: [["to simmer", /_ \S+ (?:分钟|小时)/]],
  开口: [["to open", ({ follows }) => follows("蛤蜊") || follows("贝") || follows("蛤")]],
  大火: [["high heat", /_ (?:[炒煮烧煎炖蒸收]|翻炒|收汁|烧开|煮滚|快炒|爆炒)/]],
  材料: [["ingredients", ({ behind }) => /肉|蛋|菜|粉|糖|盐|豆|鸡|葱|米|奶|油/.test(behind.join(""))]],
  瓣: [["clove", /蒜\S* .*_/]],
  丁: [["cube", /切成? (?:\S+ )?_/]],
  淋: [["to pour", /_ (?:在|上|入|到|满)|_ .*[汁酱油]/]],
  烫: [["to scald", /水 (?:里 )?_/]],
  滚: [["boiling", /[煮水烧] _/]],
  成: [["tenths", ({ before }) => /^[一二三四五六七八九]$/.test(before)]],
};

export const IN_NOTICES: Readonly<Record<string, readonly Likely[]>> = lookUpIn(
  Object.fromEntries(
    [...new Set([...Object.keys(ROWS), ...Object.keys(lastParts)])].map((word) => [
      word,
      [...(ROWS[word] ?? []), ...(lastParts[word] ?? [])],
    ]),
  ),
);
