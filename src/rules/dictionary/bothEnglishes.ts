import { englishWordsIn } from "./english.ts";

/** Spelt in two ways, also at the beginning of longer words: "colourful" is "colorful". */
const SPELLINGS =
  "aeroplane airplane,ageing aging,aluminium aluminum,anaem anem,anaesthe anesthe,analyse analyze," +
  "apologis apologiz,archaeolog archeolog,armour armor,authoris authoriz,behaviour behavior,cancell cancel," +
  "catalogue catalog,centimetre centimeter,centre center,characteris characteriz,chilli chili,colour color," +
  "cosy cozy,criticis criticiz,customis customiz,defence defense,dialogue dialog,diarrhoea diarrhea,doughnut donut," +
  "emphasise emphasize,encyclopaedia encyclopedia,endeavour endeavor,enrol enroll,favour favor,fertilis fertiliz," +
  "fibre fiber,finalis finaliz,flavour flavor,foetus fetus,fulfil fulfill,generalis generaliz,glamour glamor," +
  "grey gray,gynaecolog gynecolog,harbour harbor,honour honor,hospitalis hospitaliz,humour humor," +
  "instalment installment,jewellery jewelry,judgement judgment,kerb curb,kilometre kilometer,labour labor," +
  "legalis legaliz,leukaemia leukemia,licence license,liquorice licorice,litre liter,manoeuvre maneuver,maths math," +
  "maximis maximiz,memoris memoriz,metre meter,minimis minimiz,mobilis mobiliz,modernis moderniz," +
  "moisturis moisturiz,mould mold,moustache mustache,neighbour neighbor,neutralis neutraliz,normalis normaliz," +
  "odour odor,omelette omelet,organis organiz,paediatric pediatric,paralys paralyz,parlour parlor,plough plow," +
  "popularis populariz,practise practice,prioritis prioritiz,privatis privatiz,programme program,pyjamas pajamas," +
  "realis realiz,recognis recogniz,rumour rumor,saviour savior,sceptic skeptic,skilful skillful,splendour splendor," +
  "stabilis stabiliz,standardis standardiz,sterilis steriliz,sulphur sulfur,summaris summariz,symbolis symboliz," +
  "sympathis sympathiz,theatre theater,travell travel,tumour tumor,tyre tire,urbanis urbaniz,utilis utiliz," +
  "vapour vapor,visualis visualiz,wilful willful,woollen woolen,yoghurt yogurt";

/** What the British and Americans, or people at home and dictionaries, call by different names. */
const NAMES =
  "advertisement/advert/ad,angry/mad,aubergine/eggplant,autumn/fall,backache/back pain,bicycle/bike," +
  "bin/dustbin/trash can/garbage can,biscuit/cookie,blocked nose/stuffy nose,car park/parking lot,child/kid," +
  "chips/fries/french fries,cinema/movie theater,clever/smart,coriander/cilantro,cot/crib,crisps/potato chips," +
  "dad/daddy,delicious/tasty/yummy,driving licence/driving license/driver's license,duvet/quilt/comforter,film/movie,flat/apartment," +
  "football/soccer,fridge/refrigerator,grandma/grandmother/granny,grandpa/grandfather,handbag/purse," +
  "holiday/vacation,hungover/hangover,hotpot/hot pot,ill/sick,lift/elevator,lorry/truck,luggage/baggage,maize/corn/sweetcorn," +
  "mobile phone/cell phone/cellphone/mobile,motorway/expressway/freeway/highway,mum/mom/mummy/mommy,nappy/diaper,ok/okay," +
  "pavement/sidewalk,petrol station/gas station,petrol/gasoline/gas,pharmacy/chemist/drugstore," +
  "postcode/zip code/postal code,prawn/shrimp,primary school/elementary school,pullover/jumper/sweater," +
  "pushchair/stroller/pram/buggy,quit smoking/stop smoking/give up smoking,rubber/eraser,rubbish/garbage/trash," +
  "shop/store,sofa/couch,soya/soy,sparkling water/soda water,stomach/tummy/belly," +
  "stomachache/stomach ache/tummy ache,sweets/candy,takeaway/takeout,tap/faucet,taxi/cab,television/tv/telly," +
  "tin opener/can opener,toilet/restroom/loo,torch/flashlight,trainers/sneakers,trousers/pants,two weeks/fortnight," +
  "underground/subway/metro,whisky/whiskey,don't/do not,i'm/i am,what's/what is";

const otherSpelling = new Map(
  SPELLINGS.split(",").flatMap((pair) => {
    const [one = "", other = ""] = pair.split(" ");
    return [
      [one, other],
      [other, one],
    ] as const;
  }),
);
const otherNames = new Map(
  NAMES.split(",").flatMap((line) => {
    const names = line.split("/");
    return names.map((name) => [name, names.filter((other) => other !== name)] as const);
  }),
);

const oneOf = (texts: Iterable<string>) => [...texts].toSorted((a, b) => b.length - a.length).join("|");
const SPELT = new RegExp(`\\b(?:${oneOf(otherSpelling.keys())})`, "g");
const NAMED = new RegExp(`\\b(?:${oneOf(otherNames.keys())})\\b`);

/** The same words as others spell them: "color" is "colour", and "part time" "part-time". */
export function spellingsOf(text: string): string[] {
  const spelt = text.replace(SPELT, (found) => otherSpelling.get(found)!);
  // "good-bye" is "good bye" or "goodbye".
  const apart = text.includes("-")
    ? [text.replaceAll("-", " "), text.replaceAll("-", "")]
    : [text.replaceAll(" ", "-")];
  return [...new Set([text, spelt, ...apart])];
}

/** Other words for the same: "trash" is "rubbish" and "garbage". They may mean more: a lift, but also to lift. */
export const otherNamesOf = (text: string): string[] =>
  (otherNames.get(NAMED.exec(text)?.[0] ?? "") ?? []).map((name) => text.replace(NAMED, name));

const IS_MANY = /(?:s|men|children|people|feet|teeth|mice|geese)$/;

/** "dumplings" is looked up as "dumpling", "tax" as "taxes", and "make a decision" also as "decision". */
export function otherForms(text: string): string[] {
  const [, thing] = /^(?:make|take|have|give) an? (\S+)$/.exec(text) ?? [];
  if (thing) return [thing];
  // Of several words the last one changes: "car parks".
  const [last = ""] = /\S+$/.exec(text) ?? [];
  const before = text.slice(0, text.length - last.length);
  const bases = IS_MANY.test(last) ? basesOf(last, ["", "s"]).map((one) => before + one) : [];
  const many = text.endsWith("s") ? [] : [text.replace(/y$/, "ie").replace(/(?<=x|[cs]h)$/, "e") + "s"];
  const singular = bases.flatMap((one) => [...spellingsOf(one), ...otherNamesOf(one)]);
  return [...singular, ...(text.includes(" ") ? [] : many)];
}

/** "faster" is "fast", "running late" to run late, and "bought" to buy. But "left" is also a side. */
export function basesOf(
  text: string,
  endings: readonly string[] = ["", "s", "ed", "ing", "er", "ly"],
): string[] {
  const [word, next] = englishWordsIn(text);
  if (!word) return [];
  if (next?.text === "'s") return [word.text];
  return [...word.forms].flatMap(([form, ending]) =>
    form !== word.text && form.length > 1 && endings.includes(ending) ? [form + text.slice(word.end)] : [],
  );
}
