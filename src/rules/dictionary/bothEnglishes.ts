/** Spelt in two ways, also at the beginning of longer words: "colourful" is "colorful". */
const SPELLINGS =
  "aeroplane airplane,ageing aging,aluminium aluminum,anaem anem,anaesthe anesthe,analyse analyze," +
  "apologis apologiz,archaeolog archeolog,armour armor,authoris authoriz,behaviour behavior,cancell cancel," +
  "cafe café,catalogue catalog,centimetre centimeter,centre center,characteris characteriz,chilli chili,colour color," +
  "cosy cozy,criticis criticiz,customis customiz,defence defense,dialogue dialog,diarrhoea diarrhea,doughnut donut," +
  "emphasise emphasize,encyclopaedia encyclopedia,endeavour endeavor,enrol enroll,favour favor,fertilis fertiliz,fiance fiancé," +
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
  "advertisement/advert/ad,air conditioner/air conditioning/aircon/air con,amusement park/funfair,angry/mad," +
  "area code/dialling code/dialing code,aubergine/eggplant,autumn/fall,backache/back pain," +
  "baked potato/jacket potato,baking soda/bicarbonate of soda,bank holiday/public holiday,beetroot/beet," +
  "bicycle/bike,bin bag/bin liner/trash bag/garbage bag,bin lorry/garbage truck," +
  "bin/dustbin/trash can/garbage can,biscuit/cookie,blocked nose/stuffy nose,bracelet/bangle," +
  "break time/recess/playtime,broken bone/broken arm/broken leg,bubble tea/boba tea/boba/pearl milk tea," +
  "budgie/budgerigar,caesarean/cesarean/c-section,candyfloss/cotton candy,car park/parking lot," +
  "carsick/car sickness/travel sickness/motion sickness,change money/exchange money," +
  "checked baggage/checked luggage/hold luggage,chickenpox/chicken pox,child/kid,chips/fries/french fries," +
  "cinema/movie theater,city centre/town centre/downtown,clever/smart,clothesline/clothes line/washing line," +
  "colleague/coworker/co-worker/workmate,contraceptive pill/birth control pill,coriander/cilantro,cot/crib," +
  "courgette/zucchini,crisps/potato chips,cuddly toy/soft toy/stuffed animal/stuffed toy,dad/daddy," +
  "day trip/day tour/one-day tour,delicious/tasty/yummy,direct flight/non-stop flight/nonstop flight," +
  "dog lead/dog leash,draft beer/draught beer,driving licence/driving license/driver's license," +
  "duvet/quilt/comforter,emergency exit/fire exit," +
  "entrance ticket/admission ticket/entrance fee/admission fee,estate agent/real estate agent," +
  "extractor fan/cooker hood/range hood/exhaust hood," +
  "extracurricular activity/after-school activity/after-school club," +
  "fail an exam/fail the exam/fail a test/fail the test/flunk,family doctor/general practitioner/gp," +
  "fed up/sick of,film/movie,final exam/finals/end-of-term exam,finishing line/finish line,fired/sacked," +
  "first name/given name,flat battery/dead battery/low battery/out of battery,flat tyre/flat tire/puncture," +
  "flat/apartment,football/soccer,former husband/ex-husband,former wife/ex-wife,fridge/refrigerator," +
  "gas cooker/gas stove,grandma/grandmother/granny,grandpa/grandfather,hamburger/burger/beefburger," +
  "handbag/purse,hard disk/hard drive,headphones/headset,heartbroken/broken-hearted,high season/peak season," +
  "holiday/vacation,hotpot/hot pot,housemate/flatmate/roommate,how far/how far is it," +
  "how much is it/how much does it cost/how much is this,hungover/hangover,ice lolly/popsicle," +
  "ill/sick,insect repellent/mosquito repellent/bug spray,instant noodles/pot noodle/cup noodles," +
  "key ring/keyring/keychain/key chain,ladybird/ladybug,laptop/notebook computer," +
  "last name/surname/family name,launderette/laundrette/laundromat,layover/stopover," +
  "lease/tenancy agreement/rental contract,lift/elevator,litter tray/litter box,log in/sign in," +
  "log out/sign out/log off,lorry/truck,lost and found/lost-and-found/lost property,luggage/baggage," +
  "maize/corn/sweetcorn,mayonnaise/mayo,midterm exam/midterm/mid-term,minced beef/ground beef/beef mince," +
  "minced meat/mince/ground meat,mobile phone/cell phone/cellphone/mobile," +
  "motorway/expressway/freeway/highway,mouse pad/mouse mat/mousepad,mum/mom/mummy/mommy,nappy/diaper," +
  "nice to meet you/pleased to meet you,noughts and crosses/tic-tac-toe,off season/low season,ok/okay," +
  "oven gloves/oven mitts/oven glove/oven mitt,package tour/package holiday/guided tour," +
  "painkiller/pain relief,paintbrush/paint brush,paper towel/paper towels/kitchen roll/kitchen paper," +
  "pass an exam/pass the exam/pass a test/pass the test,pavement/sidewalk,pay the bill/settle the bill," +
  "payslip/pay slip/pay stub,pedestrian crossing/zebra crossing/crosswalk,petrol station/gas station," +
  "petrol/gasoline/gas,pharmacy/chemist/drugstore,plaster/band-aid/band aid,platform/train platform,police officer/policeman/policewoman/cop," +
  "porridge/oatmeal,postcode/zip code/postal code,power cut/power outage/blackout,prawn/shrimp," +
  "prepaid card/prepaid sim,preschool/kindergarten,primary school/elementary school,pullover/jumper/sweater," +
  "pushchair/stroller/pram/buggy,quit smoking/stop smoking/give up smoking,raincoat/rain jacket," +
  "rear-view mirror/wing mirror/side mirror,roundabout/traffic circle,rubber/eraser,rubbish/garbage/trash," +
  "rush hour/peak time,sanitary towel/sanitary pad,saucepan/stew pot,scallion/spring onion/green onion," +
  "see you later/see you soon,shop/store,shopping centre/shopping mall,sick note/doctor's note," +
  "signature dish/speciality/specialty,skip class/skip school/play truant/bunk off/skive," +
  "skipping rope/jump rope,small change/spare change/loose change,sofa/couch,soft drink/fizzy drink/soda pop," +
  "soya/soy,sparkling water/soda water,starter/appetizer/appetiser,stomach/tummy/belly," +
  "stomachache/stomach ache/tummy ache,superglue/super glue,sweets/candy,swimming trunks/swim trunks," +
  "swimsuit/swimming costume/bathing suit/swimwear,takeaway/takeout,tap/faucet,tape measure/measuring tape," +
  "taxi rank/taxi stand,taxi/cab,tea towel/dish towel,television/tv/telly,thumbtack/drawing pin," +
  "tin opener/can opener,toilet/restroom/loo,torch/flashlight,touchscreen/touch screen," +
  "tourist information/tourist office/visitor centre/visitor center/tourist information centre," +
  "tracksuit/sweatsuit,trainers/sneakers,trousers/pants,turn off the phone/switch off the phone," +
  "turtleneck/polo neck,two weeks/fortnight,underground/subway/metro,vacuum cleaner/hoover,wardrobe/closet," +
  "wash the dishes/do the dishes/wash up/do the washing up/do the washing-up/do the washing," +
  "weightlifting/weight lifting/weight-lifting,what time is it/what's the time," +
  "where are you from/where do you come from,whisky/whiskey,wholemeal bread/whole wheat bread/brown bread," +
  "windcheater/windbreaker,windscreen wiper/windshield wiper";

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
