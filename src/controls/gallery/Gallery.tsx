import "./gallery.css";
import { useState, type ReactNode } from "react";
import {
  Confetti,
  Avatar,
  ChoiceGrid,
  CheckRow,
  Collapsible,
  DateParts,
  EditSheet,
  HanRunText,
  LevelFilterSelector,
  MenuButton,
  PinyinSyllable,
  Select,
  SettingsRow,
  showConfirmDialog,
  showNotice,
  SoundButton,
  startGuidedTour,
  StudiedLeveledChart,
  StatTile,
  ToneContour,
  topicIcon,
  TourStep,
  CardsPlaceholder,
  LearningPathPlaceholder,
  DialoguePlaceholder,
  AnnotatedSentence,
  ChineseWritingContext,
  AnswerMark,
  Bar,
  Bear,
  Bone,
  Bubble,
  Button,
  Card,
  CharacterBox,
  Chip,
  ChoiceButton,
  Dialog,
  Dock,
  Empty,
  DayButton,
  DayPick,
  Field,
  FigurePill,
  LeaderboardStandingBadge,
  LevelFlag,
  LevelProgressBar,
  LevelTheme,
  Loading,
  Look,
  NameBar,
  Frame,
  PageMarkers,
  ProgressButton,
  Ring,
  RoundButton,
  ScoreLegend,
  Row,
  SectionBar,
  Sheet,
  Spinner,
  Switch,
  TabBar,
  Tile,
  Tally,
  WordLevelBadge,
  type SaveProgress,
  type Theme,
} from "../index.ts";
import { Pictures } from "./Pictures.tsx";

const LONG =
  "A very long text that a learner with a small phone and large letters will see here one day, Donaudampfschifffahrtsgesellschaft included";

function Part({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="part">
      <h2>{title}</h2>
      {children}
    </section>
  );
}

/** Every control in every state. */
export function Gallery() {
  const [theme, setTheme] = useState<Theme>("system");
  const [level, setLevel] = useState(1);
  return (
    <Look level={level} theme={theme} writing={{ font: "kaiti" }}>
      <Frame
        title="Gallery"
        landscape="top"
        actions={
          <RoundButton
            icon="moon"
            label="Dark"
            pressed={theme === "dark"}
            onClick={() => setTheme(theme === "dark" ? "light" : "dark")}
          />
        }
        dock={
          <Dock>
            <RoundButton icon="chat-teardrop-text" label="Feedback" className="left" />
            <Tabs />
            <RoundButton icon="headset" label="Support chat" count={1} className="end" />
          </Dock>
        }
      >
        <Part title="Levels">
          <div className="line wrap">
            {[1, 2, 3, 4, 5, 6, 7, 8].map((one) => (
              <button
                type="button"
                key={one}
                className="pick-level"
                aria-label={`Show level ${one}`}
                onClick={() => setLevel(one)}
              >
                <LevelFlag level={one} big={one === level} />
              </button>
            ))}
          </div>
        </Part>
        <Buttons />
        <Sentences />
        <Marks />
        <Answers />
        <Progress />
        <Surfaces />
        <Fields />
        <Choices />
        <People />
        <Overlays />
        <Part title="Pictures">
          <Pictures />
        </Part>
        <Nothing />
      </Frame>
    </Look>
  );
}

function Tabs() {
  const [tab, setTab] = useState("lessons");
  return (
    <TabBar
      label="Main"
      current={tab}
      onChoose={setTab}
      items={[
        { key: "lessons", icon: "book-open", label: "Lessons", count: 3 },
        { key: "dictionary", icon: "translate", label: "Dictionary" },
        { key: "articles", icon: "note-pencil", label: "Private articles", count: 12 },
        { key: "practice", icon: "barbell", label: "Practice" },
        { key: "user", icon: "user", label: "User" },
      ]}
    />
  );
}

function Buttons() {
  const [progress, setProgress] = useState<SaveProgress>("waiting");
  const [followed, setFollowed] = useState(false);
  const next = { waiting: "thinking", thinking: "completed", completed: "waiting" } as const;
  return (
    <>
      <Part title="Button">
        <div className="three">
          <Button>Check</Button>
          <Button busy>Check</Button>
          <Button disabled>Check</Button>
          <Button kind="right">Continue</Button>
          <Button kind="wrong">Continue</Button>
          <Button kind="quiet">Skip</Button>
        </div>
        <div className="line wrap">
          <Button short icon="play">
            Play
          </Button>
          <Button kind="plain">Forgot password</Button>
          <ProgressButton short progress={progress} onClick={() => setProgress("thinking")}>
            Save changes
          </ProgressButton>
          <Button short kind="quiet" onClick={() => setProgress(next[progress])}>
            Next state
          </Button>
          <ChoiceButton labels={["Follow", "Following"]} chosen={followed} onChange={setFollowed} />
          <ChoiceButton labels={["Follow", "Following"]} chosen={followed} unsaved onChange={setFollowed} />
          <ChoiceButton labels={["Follow", "Following"]} chosen={!followed} busy onChange={() => {}} />
        </div>
        <Button wide>{LONG}</Button>
      </Part>
      <Part title="Round button">
        <div className="line wrap">
          <RoundButton icon="headphones" label="Listen" />
          <RoundButton icon="headphones" label="Listen" pressed />
          <RoundButton icon="speaker-high" label="Listen" kind="flat" filled />
          <RoundButton icon="paper-plane-right" label="Send" kind="filled" filled />
          <RoundButton icon="barbell" label="Practice words" count={34} quietCount />
          <RoundButton icon="bell" label="Notices" count={120} />
          <RoundButton icon="speaker-high" label="Loading sound" busy />
          <RoundButton icon="heart" label="Favorite" pressed />
          <RoundButton icon="trash" label="Delete" disabled />
        </div>
      </Part>
    </>
  );
}

const SENTENCE = [
  "“",
  "你",
  "喜欢",
  "卡拉OK",
  "吗",
  "？",
  "”",
  "Mila",
  "问",
  "。",
  "我们",
  "一会儿",
  "还是",
  "装修",
  "房子",
  "。",
];
const READINGS = [
  "",
  "nǐ",
  "xǐ huan",
  "kǎ lā OK",
  "ma",
  "",
  "",
  "",
  "wèn",
  "",
  "wǒ men",
  "yī huìr",
  "hái shi",
  "zhuāng xiū",
  "fáng zi",
  "",
];
const SAID = {
  line: { tSimplified: ["图书馆", "有", "猫", "。"], tPinyin: ["tú shū guǎn", "yǒu", "māo", ""] },
  scores: [4, 3, 2, 1, 0],
};
const LEVELS = new Map([
  ["喜欢", 1],
  ["卡拉OK", 4],
  ["一会儿", 3],
  ["装修", 6],
  ["房子", 2],
]);
const traditionalOf = (word: string) =>
  ({ 还是: "還是", 我们: "我們", 装修: "裝修", 问: "問", 吗: "嗎" })[word];

function Sentences() {
  const [tapped, setTapped] = useState<number>();
  const sentence = {
    line: { tSimplified: SENTENCE, tPinyin: READINGS },
    selectedIndex: tapped,
    onWordTap: (_: unknown, index: number) => setTapped(index),
  };
  return (
    <Part title="Chinese sentence">
      <Card>
        <AnnotatedSentence
          {...sentence}
          focusedIndex={8}
          translation="“Do you like karaoke?” Mila asks. We will renovate the house in a while after all."
        />
      </Card>
      <Card>
        <AnnotatedSentence {...sentence} size="in-card" levels={LEVELS} levelThreshold={3} />
      </Card>
      <ChineseWritingContext value={{ font: "kaiti", traditionalOf }}>
        <AnnotatedSentence {...sentence} showPinyin={false} scale={1.2} />
      </ChineseWritingContext>
      <AnnotatedSentence
        line={{ tSimplified: ["图书馆", "里", "的", "猫"], tPinyin: ["tú shū guǎn", "lǐ", "de", "māo"] }}
        size="title"
      />
      <AnnotatedSentence {...SAID} />
      <ScoreLegend {...SAID} />
    </Part>
  );
}

function Marks() {
  const [food, setFood] = useState(true);
  return (
    <Part title="Chips, pennant, word stages">
      <div className="line wrap">
        <Chip>Animals</Chip>
        <Chip kind={food ? "on" : "rest"} onClick={() => setFood(!food)}>
          Food
        </Chip>
        <Chip kind="new">New</Chip>
        <Chip kind="gold" icon="repeat">
          6 to review
        </Chip>
        <AnswerMark right />
        <AnswerMark right={false} />
      </div>
      <div className="line wrap">
        <Chip kind="right">Completed</Chip>
        <Chip kind="late">Late submitted</Chip>
        <Chip kind="wrong">Not completed</Chip>
      </div>
      <Tally marks={["right", "right", "late", "wrong", undefined]} label="3 of 5" />
      <div className="line wrap">
        {[0, 1, 2, 3, 4].map((stage) => (
          <WordLevelBadge key={stage} wordLevel={stage} />
        ))}
        <LevelFlag />
        <LevelFlag level={5} />
        <LevelFlag level={7} />
      </div>
      <div className="line wrap">
        <StatTile value={312} suffix="497" label={"words\nstudied"} icon="book-open" />
        <StatTile value={undefined} label="lessons" icon="check-circle" />
        <LeaderboardStandingBadge region="europe" topPercent={3} />
        <LeaderboardStandingBadge region="global" rank={7} topPercent={1} />
      </div>
    </Part>
  );
}

function Answers() {
  return (
    <Part title="Answer tile, character box">
      <div className="three">
        <Tile chinese>水</Tile>
        <Tile chinese state="on">
          水
        </Tile>
        <Tile chinese state="right">
          水
        </Tile>
        <Tile chinese state="wrong">
          木
        </Tile>
        <Tile chinese state="off">
          本
        </Tile>
        <Tile>{LONG}</Tile>
      </div>
      <ChoiceGrid
        kind="english"
        options={["to see", "(used in names)", "见面|见面[jiàn miàn]", "tea", "cup", "water"]}
        selected={[0, 3]}
        correct={new Set([3, 5])}
        onTap={() => {}}
      />
      <div className="line wrap">
        <CharacterBox size={72} />
        <CharacterBox size={72} state="now" />
        <CharacterBox size={72} state="right">
          你
        </CharacterBox>
        <CharacterBox size={72} state="wrong">
          好
        </CharacterBox>
      </div>
    </Part>
  );
}

function Progress() {
  return (
    <Part title="Rings and bars">
      <div className="line wrap">
        <Ring small icon="bowl-food" done={0} label="New" />
        <Ring small icon="bowl-food" done={0.45} />
        <Ring small icon="bowl-food" done={1} />
        <Ring small icon="bowl-food" done={0} shut />
        <Ring small icon="bowl-food" done={0} busy />
        <Ring icon="chats" done={0.6} />
        <Ring bear="trophy" done={0.3} />
      </div>
      <Bar done={0.6} label="Progress of the exercise" />
      <PageMarkers label="Word" count={5} current={1} />
      <LevelProgressBar studied={300} known={130} total={500} />
      <LevelTheme level={3}>
        <LevelProgressBar studied={450} known={400} total={500} />
      </LevelTheme>
      <LevelTheme level={7}>
        <LevelProgressBar studied={0} known={0} total={0} />
      </LevelTheme>
      <StudiedLeveledChart studiedByDay={STUDIED} leveledByDay={{ "2027-01-30": ["茶"] }} />
    </Part>
  );
}

const STUDIED = {
  "2027-01-29": ["你好", "谢谢"],
  "2027-01-30": ["茶", "水", "喝", "人", "大", "小"],
  "2027-01-31": [],
};

function Surfaces() {
  const [sound, setSound] = useState(true);
  const [section, setSection] = useState("path");
  const [people, setPeople] = useState<"friends" | "search">("search");
  return (
    <Part title="Card, rows, bubbles, head of a tab">
      <Card rows>
        <Row icon="speaker-high" title="Sound effects">
          <Switch label="Sound effects" on={sound} onChange={setSound} />
        </Row>
        <Row icon="pencil-line" title="Character exercises" note={LONG}>
          <Switch label="Character exercises" on={false} onChange={() => {}} disabled />
        </Row>
        <Row
          icon="envelope"
          title="Email"
          value="mila.with.a.very.long.name@example.org"
          onClick={() => {}}
        />
        <Row icon="moon" title="Out of reach" note="Sign up first" off />
      </Card>
      <Card onClick={() => {}}>A card that is a button</Card>
      <Collapsible title="A part that folds" open={sound} onToggle={() => setSound(!sound)}>
        {sound && "What it holds"}
      </Collapsible>
      <Bubble>Good morning!</Bubble>
      <Bubble mine>{LONG}</Bubble>
      <LevelTheme level={4}>
        <Card>
          <div className="line">
            <LevelFlag /> <Button short>Another level</Button>
          </div>
        </Card>
      </LevelTheme>
      <div className="line wrap">
        <FigurePill icon="fire" tone="flame" value={12} label="12 day streak" />
        <FigurePill icon="fire" tone="cold" value={undefined} label="Streak" />
        <SectionBar
          label="Lessons"
          current={section}
          onChoose={setSection}
          items={[
            { key: "path", icon: "path", label: "Learning path" },
            { key: "topics", icon: "shapes", label: "Topics", count: 3 },
            { key: "favourites", icon: "heart", label: "Favorites" },
          ]}
        />
        <FigurePill icon="cards" tone="words" value={148} label="148 words studied" onClick={() => {}} />
      </div>
      <div className="line wrap">
        {[false, true].map((flat) => (
          <NameBar
            key={String(flat)}
            label="People"
            flat={flat}
            current={people}
            onChoose={setPeople}
            items={{ friends: "Friends", search: "Search" }}
          />
        ))}
      </div>
    </Part>
  );
}

function Fields() {
  const [text, setText] = useState("");
  return (
    <Part title="Fields">
      <Field label="Search" icon="magnifying-glass" type="search" value={text} onChange={setText} />
      <Field
        label="Email"
        icon="envelope"
        type="email"
        value="mila@example"
        onChange={() => {}}
        error="Please enter valid email address"
      />
      <Field label="Password" icon="lock-key" type="password" value={text} onChange={setText} />
      <Field label="Your message" lines={3} value={text} onChange={setText} />
      <Field label="Article" lines={3} chinese limit={5} value={text} onChange={setText} />
      <DayPick label="Date" value="2027-01-31" from="2026-01-01" to="2028-01-01" onChange={() => {}} />
      <DayButton label="Select Date" value={null} from="2026-01-01" to="2028-01-01" onChange={() => {}} />
    </Part>
  );
}

function Choices() {
  const [topic, setTopic] = useState<string | null>(null);
  const [levels, setLevels] = useState([true, true, false, false, false]);
  const [time, setTime] = useState("09:00");
  const [ways, setWays] = useState<readonly [boolean, boolean]>([true, false]);
  const [birthday, setBirthday] = useState({ day: "", month: "", year: "" });
  const [ticked, setTicked] = useState(true);
  const topics = ["food", "transport", "jobs & education"].map((name) => ({
    value: name,
    label: name,
    icon: topicIcon(name),
  }));
  return (
    <Part title="Choices and settings">
      <div className="line wrap">
        <Select
          label="Topic"
          hint="All topics"
          icon="funnel"
          choices={topics}
          value={topic}
          onChange={setTopic}
        />
        <LevelFilterSelector
          label="HSK"
          selection={levels}
          onChange={setLevels}
          entries={[1, 2, 3, 4, 5].map((level) => (
            <LevelFlag key={level} level={level} />
          ))}
        />
        <LevelFilterSelector
          label="Word level"
          showsEntries
          selection={levels}
          onChange={setLevels}
          keepsOne
          entries={[0, 1, 2, 3, 4].map((stage) => (
            <WordLevelBadge key={stage} wordLevel={stage} />
          ))}
        />
        <MenuButton
          label="More"
          actions={[
            { label: "Share", icon: "share-network", onClick() {} },
            { label: "Delete", icon: "trash", risky: true, onClick() {} },
          ]}
        />
      </div>
      <Select label="Topic" kind="wide" hint="Category" choices={topics} value={topic} onChange={setTopic} />
      <Card rows>
        <SettingsRow
          titleText="Dark Mode"
          subtitleText="Darker visuals for comfort in low-light environments"
          leadingIcon="moon"
          control={{
            kind: "dropdown",
            value: "system",
            choices: [
              { value: "system", label: "System" },
              { value: "on", label: "On" },
            ],
            onChange() {},
          }}
        />
        <SettingsRow
          titleText="Daily reminder"
          leadingIcon="clock"
          control={{ kind: "timePicker", value: time, onChange: setTime }}
        />
        <SettingsRow
          titleText="Announcements"
          subtitleText={LONG}
          leadingIcon="bell"
          control={{
            kind: "dualOnOffSwitch",
            value: ways,
            onChange: setWays,
            toggles: [
              { icon: "bell-ringing", label: "On this phone" },
              { icon: "envelope", label: "By e-mail" },
            ],
          }}
        />
        <SettingsRow
          titleText="Reminder"
          leadingIcon="bell"
          active={false}
          control={{ kind: "timePicker", value: time, onChange: setTime }}
        />
      </Card>
      <CheckRow ticked={ticked} onToggle={setTicked}>
        {LONG}
      </CheckRow>
      <DateParts value={birthday} onChange={setBirthday} />
    </Part>
  );
}

function People() {
  return (
    <Part title="People, sound, tones">
      <div className="line wrap">
        <Avatar name="Anna Maria López" size={60} />
        <Avatar name="王 小明" level={5} size={30} />
        <Avatar name="Mila" picture="/icon.svg" />
        <Avatar name={undefined} />
        <Avatar name={undefined} nobody />
        <SoundButton play={() => new Promise((done) => setTimeout(done, 1500))} />
      </div>
      <div className="line wrap">
        <PinyinSyllable syllable="nǐ" />
        <PinyinSyllable syllable="zhuāng" />
        <PinyinSyllable syllable="lǜ" />
        {([1, 2, 3, 4] as const).map((tone) => (
          <ToneContour key={tone} tone={tone} staff />
        ))}
      </div>
      <p>
        <HanRunText text="Hello 你好! A title that mixes 汉字 and letters" />
      </p>
    </Part>
  );
}

function Overlays() {
  const [open, setOpen] = useState<"sheet" | "stops" | "answer" | "dialog" | "edit" | undefined>();
  const [text, setText] = useState("");
  const close = () => setOpen(undefined);
  return (
    <Part title="Sheets and dialogs">
      <div className="line wrap">
        <Button short kind="quiet" onClick={() => setOpen("sheet")}>
          Sheet
        </Button>
        <Button short kind="quiet" onClick={() => setOpen("stops")}>
          Sheet with stops
        </Button>
        <Button short kind="quiet" onClick={() => setOpen("answer")}>
          Answer
        </Button>
        <Button short kind="quiet" onClick={() => setOpen("dialog")}>
          Dialog
        </Button>
      </div>
      <div className="line wrap">
        <Button short kind="quiet" onClick={() => setOpen("edit")}>
          Edit
        </Button>
        <Button short kind="quiet" onClick={() => void askToDelete()}>
          Confirm
        </Button>
        <Button
          short
          kind="quiet"
          onClick={() => showNotice("Feedback deleted", { label: "Undo", onClick() {} })}
        >
          Notice
        </Button>
        <TourStep
          tourKey="gallery"
          title="Guided tour"
          description="Explains the controls of a screen, one after the other."
        >
          <Button
            short
            kind="quiet"
            onClick={() => void startGuidedTour(["gallery", "gone", "gallery-feedback"])}
          >
            Tour
          </Button>
        </TourStep>
        <TourStep tourKey="gallery-feedback" title="Listening" description={LONG}>
          <RoundButton icon="headphones" label="Listen" />
        </TourStep>
      </div>
      <EditSheet
        open={open === "edit"}
        onClose={close}
        title="Name"
        changed={text !== ""}
        progress="waiting"
        onSave={close}
      >
        <Field label="Name" value={text} onChange={setText} />
      </EditSheet>
      <Sheet
        open={open === "sheet"}
        onClose={close}
        title="Display options"
        action={
          <Button kind="quiet" short onClick={close}>
            Clear all
          </Button>
        }
      >
        <p>{LONG}</p>
      </Sheet>
      <Sheet open={open === "stops"} onClose={close} title="Words of this text" stops={[0.5, 1]}>
        {Array.from({ length: 30 }, (_, row) => (
          <Row key={row} title={`Word ${row + 1}`} />
        ))}
      </Sheet>
      <Sheet open={open === "answer"} onClose={close} title="Incorrect answer" answer="wrong" openBehind>
        <Button wide kind="wrong" onClick={close}>
          Continue
        </Button>
      </Sheet>
      <Dialog
        open={open === "dialog"}
        onClose={close}
        title="Restart lesson"
        message="You start again from the first line."
        buttons={
          <>
            <Button short kind="quiet" onClick={close}>
              Cancel
            </Button>
            <Button short onClick={close}>
              Restart
            </Button>
          </>
        }
      />
    </Part>
  );
}

async function askToDelete() {
  const message =
    "Are you sure you would like to delete this article? It is not possible to recover the article after deletion";
  if (await showConfirmDialog({ title: "Delete article", message })) showNotice("Article deleted");
}

function Nothing() {
  const [bursts, setBursts] = useState(0);
  return (
    <Part title="Nothing there, still loading">
      <Empty title="No lessons found" text={"For the selected topics,\nno lessons were found"} />
      <CardsPlaceholder />
      <LearningPathPlaceholder />
      <DialoguePlaceholder mine={[false, true]} />
      <Loading>
        <Card className="line">
          <Bone width={84} height={84} round />
          <div className="grow stack">
            <Bone width="40%" />
            <Bone width="85%" height={24} />
          </div>
        </Card>
      </Loading>
      <div className="line wrap">
        <Spinner size={40} />
        <Button short kind="quiet" onClick={() => setBursts(bursts + 1)}>
          Confetti
        </Button>
        {bursts > 0 && <Confetti key={bursts} />}
        <Bear pose="waving" height={90} />
        <Bear pose="trophy" height={90} />
        <Bear pose="book" height={90} />
      </div>
    </Part>
  );
}
