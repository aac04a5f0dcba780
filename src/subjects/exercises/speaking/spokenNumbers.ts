/** How numbers are said: recognisers write them with digits, lessons with characters. */
const DIGITS = "零一二三四五六七八九";
const STEPS = ["", "十", "百", "千"];

const oneByOne = (digits: string) => Array.from(digits, (digit) => DIGITS[Number(digit)]).join("");

/** Up to 9,999: "105" gives 一百零五. */
function upToThousands(number: number) {
  let text = "";
  for (let step = 3; step >= 0; step--) {
    const digit = Math.floor(number / 10 ** step) % 10;
    if (digit > 0) text += DIGITS[digit]! + STEPS[step]!;
    else if (text !== "" && !text.endsWith("零") && number % 10 ** step > 0) text += "零";
  }
  return text;
}

function asAmount(digits: string) {
  const number = Number(digits);
  if (number === 0) return "零";
  if (number >= 100_000_000 || (digits.length > 1 && digits.startsWith("0"))) return oneByOne(digits);
  const [thousands, rest] = [Math.floor(number / 10_000), number % 10_000];
  const link = thousands > 0 && rest > 0 && rest < 1_000 ? "零" : "";
  const text = (thousands > 0 ? `${upToThousands(thousands)}万` : "") + link + upToThousands(rest);
  return text.replace(/^一十/, "十");
}

/** The ways to say a text with digits in it: "8:30" is 八点三十 or 八点半, "2027" is an amount or a year. */
export function spokenForms(text: string): string[] {
  const plain = text
    .replace(/(?<=\d)[,，](?=\d{3})/g, "")
    .replace(/(\d[\d.]*)[%％]/g, "百分之$1")
    .replace(/(\d+)\/(\d+)/g, "$2分之$1");
  const withTimes = plain.replace(/(\d)[:：]00/g, "$1点");
  const times = [withTimes.replace(/(\d)[:：]30/g, "$1点半"), withTimes].map((each) =>
    each.replace(/(\d)[:：.](?=\d)/g, "$1点"),
  );
  const forms = times.flatMap((each) => [each.replace(/\d+/g, asAmount), each.replace(/\d+/g, oneByOne)]);
  return [...new Set(forms)];
}
