/*
 * Plays the dialogs as a player would: a test opens one, lets frames pass, taps, types or presses
 * back, and compares what was told. Handlers and awaited answers write into one story in the order
 * they come, and takeStory empties it, so a later check sees only what is new. Frames matter,
 * because a dialog takes taps only some time after it opened and is gone only some time after it
 * was closed. expectNothingIsLeft then checks that blur, dialogs and back handlers were given up.
 */
#include "ui/dialog/UIDialogHolder.h"

#include "engine/content/Bind.h"
#include "engine/content/Resources.h"
#include "engine/touch/Input.h"
#include "engine/ui/Painter.h"
#include "tables/ids/Values.h"
#include "tables/ids/eDialogDataTable.h"
#include "tables/ids/eM_Resource.h"
#include "tables/rows/DialogInputTable.h"
#include "tables/rows/StringTable.h"
#include "ui/Scenes_test.h"
#include "ui/dialog/SelectGameEnd.h"
#include "ui/dialog/UIGageDialog.h"
#include "ui/dialog/UIKiyakuDialog.h"
#include "ui/dialog/UIWebViewDialog.h"
#include "ui/dialog/UIWebViewFullDialog.h"
#include "ui/view/cmnUIManager.h"

namespace {

using Table::eM_Resource;
using Mode = Table::eDialogDataTableButtonMode;
using CloseMode = Table::eDialogDataTableCloseButtonMode;
using enum UINormalDialog::ButtonIdx;
using testing::ElementsAre;
using testing::IsEmpty;

struct Dialogs : testing::Test, TestScenes {
  enum { question = 1, notice = 2 };
  std::vector<std::string> story;  // what the game was told
  bool isBackMine = false;         // the back key has come to the screen

  // Layouts and rows are added before start. Afterwards a button named screen and a back handler
  // play the screen that lies behind the dialogs.
  Dialogs() : TestScenes(bsScene::NULL_) {
    for (const auto& [id, name] : layouts()) addLayout(id, "UI/" + name);
    addDialog(question, Mode::BUTTON_2, CloseMode::CP_AUTO);
    addDialog(notice, Mode::BUTTON_1, CloseMode::CP_AUTO);
    start();
    Resources::get().makeBlankPictures();
    client().frames(2);
    Resources::get().layout("UI/parts/button")->clone(cmnUIManager::Cam2d())->setName("screen");
    screenBack_ = bs::App->PushApplicationBack([this] { isBackMine = true; });
  }

  static std::map<std::uint32_t, std::string> layouts() {
    return {{eM_Resource::cmn_dialog_00, "cmn_dialog_00"},
            {eM_Resource::cmn_dialog_01, "cmn_dialog_01"},
            {eM_Resource::cmn_dialog_02, "cmn_dialog_02"},
            {eM_Resource::cmn_dialog_03, "cmn_dialog_03"},
            {eM_Resource::cmn_dialog_05, "cmn_dialog_05"},
            {eM_Resource::ui_title_kiyaku_dialog, "ui_title_kiyaku_dialog"},
            {eM_Resource::ui_tutorial_dialog, "ui_tutorial_dialog"},
            {eM_Resource::option_dl_dialog_02, "option_dl_dialog_02"}};
  }
  // Called again with the same id, it takes the place of the earlier row; the cases below count on
  // that.
  static void addDialog(int id, int mode, int closeMode, const std::string& text = "{0}はどうしますか？") {
    Table::DialogDataTableRow row;
    row.key = id;
    row.display_caption = 1;
    row.caption = "確認";
    row.mode = static_cast<std::int8_t>(mode);
    row.close_mode = static_cast<std::int8_t>(closeMode);
    row.text = text;
    tables().DialogData.AddParam(row);
  }
  Ref<SceneObject> find(std::string_view path) { return client().find(path); }
  std::string textOf(std::string_view path) { return find(path)->get<Label>()->text(); }

  void tell(std::string what) { story.push_back(std::move(what)); }
  std::vector<std::string> takeStory() { return std::exchange(story, {}); }
  // Notes the answer when it comes.
  template <class T>
  void await(Answer<T> answer, std::function<std::string(const T&)> print) {
    Tasks::get().run([this, answer, print]() -> Task<> {
      const auto given = co_await answer;
      tell(given ? "answer " + print(*given) : "closed");
    });
  }
  // Printed as a number: 0 is centre, 1 left, 2 right and 3 a tap beside the window.
  void await(UIDialogHolder::Tapped answer) {
    await<UINormalDialog::ButtonIdx>(answer, [](auto& button) { return std::to_string(button); });
  }
  void await(Answer<bool> answer) {
    await<bool>(answer, [](bool yes) { return yes ? "yes" : "no"; });
  }
  // The first handler gets the button and runs before the one for its side, so a left tap tells
  // "tap 1" and then "left".
  UIDialogHolder::Taps taps() {
    return {[this](auto button) { tell("tap " + std::to_string(button)); }, [this] { tell("center"); },
            [this] { tell("left"); }, [this] { tell("right"); }};
  }

  void act(const std::string& how) {
    if (how == "back") return client().back();
    if (how == "beside") return tapBeside();
    if (how == "on the text") return tapAt({480, 360});
    client().tap("DialogHolder/…/" + how);
  }
  void tapBeside() { tapAt({20, 20}); }
  // Frames pass between down and up, so that the press and the release are seen apart.
  void tapAt(Vec2 point) {
    Input::get().fingerDown(1, point);
    client().frames();
    Input::get().fingerUp(1, point);
    client().frames();
  }
  // The screen is as it was before the first dialog.
  void expectNothingIsLeft() {
    client().frames(15);
    EXPECT_FALSE(UIModalBackground::Place()->getInChildren<UIModalBase>());
    EXPECT_FALSE(UIDialogHolder::Instance()->IsBlur());
    for (const auto& camera : Painter::get().cameras()) EXPECT_FALSE(camera->blurred);
    EXPECT_TRUE(client().reaches("screen"));
    // An earlier press may have set it; the next one has to reach the screen by itself.
    isBackMine = false;
    client().back();
    EXPECT_TRUE(isBackMine);
  }

 private:
  // Held as long as the fixture, or the screen's back handler would be gone.
  Token screenBack_;
};

}  // namespace

// Each case sets a row's modes, tries one way out and lists what it must tell, with nothing listed
// when the dialog has to stay open. CP_AUTO lets back count as the left of two buttons or as the
// single one; with CP_RIGHT back is ignored. The number tells the ways apart: beside with CP_LEFT
// gives 3 but still calls left.
TEST_F(Dialogs, AreAnsweredOnceByAnyWayOut) {
  constexpr int one = Mode::BUTTON_1, two = Mode::BUTTON_2;
  struct {
    int mode, closeMode;
    std::string how;
    std::vector<std::string> told;
  } const cases[] = {
      {two, CloseMode::CP_AUTO, "btn_dialog_l", {"tap 1", "left", "answer 1"}},
      {two, CloseMode::CP_AUTO, "btn_dialog_r", {"tap 2", "right", "answer 2"}},
      {two, CloseMode::CP_AUTO, "btn_close", {"tap 1", "left", "answer 1"}},
      {two, CloseMode::CP_AUTO, "back", {"tap 1", "left", "answer 1"}},
      {two, CloseMode::CP_LEFT, "beside", {"tap 3", "left", "answer 3"}},
      {two, CloseMode::CP_LEFT, "on the text", {}},
      {two, CloseMode::CP_RIGHT, "back", {}},  // which would mean yes
      {two, 0, "back", {}},
      {two, 0, "beside", {}},
      {one, 0, "btn_dialog_c", {"tap 0", "center", "answer 0"}},
      {one, CloseMode::CP_AUTO, "back", {"tap 0", "center", "answer 0"}},
      {one, CloseMode::CP_CENTER, "beside", {"tap 3", "center", "answer 3"}},
      {one, CloseMode::CP_LEFT, "back", {}},
  };
  for (const auto& [mode, closeMode, how, told] : cases) {
    SCOPED_TRACE(how + " in mode " + std::to_string(mode) + " with close mode " + std::to_string(closeMode));
    addDialog(question, mode, closeMode);
    const auto dialog = UIDialogHolder::OpenNormal(question, taps());
    await(dialog->answer());
    client().frames(10);
    EXPECT_TRUE(UIDialogHolder::Instance()->IsBlur());
    EXPECT_FALSE(client().reaches("screen"));
    // With one button, btn_close is in reach only for CP_CENTER.
    if (mode == one)
      EXPECT_EQ(client().reaches("DialogHolder/…/btn_close"), closeMode == CloseMode::CP_CENTER);

    act(how);
    EXPECT_EQ(takeStory(), told);
    EXPECT_EQ(dialog->IsClosing(), !told.empty());
    if (told.empty()) {
      // Still open, so it is taken away by hand, and whoever waits is told "closed".
      dialog->object()->destroy();
    } else {
      // Further input while it closes must not answer a second time; the check of the story below
      // would show it.
      client().back(), tapBeside();
    }
    expectNothingIsLeft();
    EXPECT_EQ(takeStory(), told.empty() ? std::vector<std::string>{"closed"} : std::vector<std::string>{});
  }
}

TEST_F(Dialogs, OutlastTheQuickTapsThatOpenedThem) {
  await(UIDialogHolder::Open(question));
  // Five taps with four frames before each. The third comes after at least twelve frames, more
  // than the ten that are enough elsewhere, so an early tap has to start the wait anew.
  for (int tap = 0; tap < 5; ++tap) {
    client().frames(4);
    tapBeside();
  }
  EXPECT_THAT(takeStory(), IsEmpty());

  client().frames(10);
  tapBeside();
  EXPECT_THAT(takeStory(), ElementsAre("answer 3"));
}

TEST_F(Dialogs, AreAwaitedWithWhatTheirTextTells) {
  // The row's own colour marks have to survive, while the bracket in the value turns wide; the 3
  // goes in as a number.
  addDialog(question, Mode::BUTTON_2, CloseMode::CP_AUTO, "[ff0000]{0}[-]は{1}");
  Tasks::get().run([this]() -> Task<> {
    if (co_await UIDialogHolder::Open({question, {"[i]アリア", 3}}) == Right) tell("yes");
  });
  // No frame has passed: run goes on to the first co_await at once, so the dialog is already
  // there.
  EXPECT_EQ(textOf("DialogHolder/…/Label_explain"), "[ff0000]［i］アリア[-]は3");
  client().tap("DialogHolder/…/btn_dialog_r");
  expectNothingIsLeft();
  EXPECT_THAT(takeStory(), ElementsAre("yes"));
}

TEST_F(Dialogs, CallNoHandlerWhenCodeClosesThem) {
  const std::function<void(Ref<UINormalDialog>)> ends[] = {
      [](auto dialog) { dialog->Close(); },
      [](auto dialog) { dialog->object()->destroy(); },
      [](auto) { World::get().loadScene("NULL"); },
  };
  for (const auto& end : ends) {
    const auto dialog = UIDialogHolder::OpenNormal(question, taps());
    await(dialog->answer());
    client().frames(3);
    end(dialog);
    client().until([&] { return !dialog; });
    client().frames(2);
    EXPECT_THAT(takeStory(), ElementsAre("closed"));
  }
  EXPECT_FALSE(UIDialogHolder::Instance()->IsBlur());
  client().back();
  EXPECT_TRUE(isBackMine);

  // And so does one that can't be opened.
  await(UIDialogHolder::Open(99, taps()));
  // Row 99 does not exist, so the answer is over from the start and the task only notes it.
  client().frames(2);
  EXPECT_THAT(takeStory(), ElementsAre("closed"));
}

TEST_F(Dialogs, LieOverEachOther) {
  await(UIDialogHolder::Open(question));
  // Looked up before the others open, so the search can only find the question.
  const auto first = UIModalBackground::Place()->getInChildren<UINormalDialog>();
  const auto second = UIDialogHolder::OpenNormal(notice);
  const auto third = UIDialogHolder::OpenNormal(notice);
  client().frames(10);
  second->Close();  // in the middle
  client().frames(10);
  EXPECT_FALSE(client().reaches("DialogHolder/…/btn_dialog_r"));

  // Back goes to the one in front. Nobody waits for the third, so the story stays empty.
  client().back();
  client().until([&] { return !third; });
  EXPECT_TRUE(UIDialogHolder::Instance()->IsBlur());
  tapBeside();
  client().frames(10);
  EXPECT_FALSE(first);
  EXPECT_THAT(takeStory(), ElementsAre("answer 3"));
  expectNothingIsLeft();
}

TEST_F(Dialogs, SayWhatTheirRowSays) {
  auto dialog = UIDialogHolder::OpenNormal({question, {"アリア", 3}});
  EXPECT_EQ(textOf("DialogHolder/…/Label_title"), "確認");
  EXPECT_EQ(textOf("DialogHolder/…/Label_explain"), "アリアはどうしますか？");
  const auto window = find("DialogHolder/…/window")->get<Widget>();
  const float usual = window->height();

  // The window grows with its text, but not beyond the screen.
  client().frames(10);
  // From the lower edge of the text, its centre minus half its height, down to the centre of the
  // button; it has to stay the same when the window grows.
  const auto gap = [&] {
    const auto text = find("DialogHolder/…/Label_explain"), button = find("DialogHolder/…/btn_dialog_l");
    return text->worldPosition().y - text->get<Label>()->height() / 2 - button->worldPosition().y;
  };
  const float before = gap();
  float least = usual;
  // 8 line breaks must add more than 50 to the usual height, and 40 more than 50 again, yet the
  // window stays within 720.
  for (const int lines : {8, 40}) {
    dialog->SetText(std::string(static_cast<std::size_t>(lines), '\n'));
    EXPECT_GT(window->height(), least + 50);
    EXPECT_LE(window->height(), 720);
    EXPECT_NEAR(gap(), before, 0.1);
    least = window->height();
  }
  // A short text shrinks it back, so the height has to be worked out anew and not only raised.
  dialog->SetText("1");
  EXPECT_EQ(window->height(), usual);
}

TEST_F(Dialogs, AskForAText) {
  tables().DialogInput.AddParams(
      R"([{"key":3,"char_limit":4,"title":"名前","explain":"どうぞ","default_text":"ここに"}])");
  const auto open = [&](const std::string& text, bool isEmptiable) {
    await<std::string>(UIDialogHolder::OpenInput(3, text, isEmptiable,
                                                 [this](auto button, auto& written) {
                                                   tell("tap " + std::to_string(button) + " " + written);
                                                 }),
                       [](auto& written) { return written; });
    client().frames(10);
  };
  open("", false);
  client().tap("DialogHolder/…/btn_dialog_r");
  EXPECT_THAT(takeStory(), IsEmpty());
  EXPECT_EQ(textOf("DialogHolder/…/input/Label"), "ここに");
  client().tap("DialogHolder/…/input");
  client().type("a[b]c");
  client().tap("DialogHolder/…/btn_dialog_r");
  // Five letters were typed and the row allows four, so the c is cut off; the brackets turn wide.
  // Button 1 accepts.
  EXPECT_THAT(takeStory(), ElementsAre("tap 1 a［b］", "answer a［b］"));
  expectNothingIsLeft();

  open("アリア", false);
  client().back();
  // Button 0 gives up: the handler still gets the text, but the answer is nothing.
  EXPECT_THAT(takeStory(), ElementsAre("tap 0 アリア", "closed"));
  expectNothingIsLeft();

  open("", true);
  client().tap("DialogHolder/…/btn_dialog_r");
  EXPECT_THAT(takeStory(), ElementsAre("tap 1 ", "answer "));
  expectNothingIsLeft();

  // By the keyboard alone.
  open("", false);
  client().key("Return");
  EXPECT_THAT(takeStory(), IsEmpty());
  // No tap on the field came before, so it must take the keyboard from the start.
  client().type("ソラ");
  client().key("Return");
  EXPECT_THAT(takeStory(), ElementsAre("tap 1 ソラ", "answer ソラ"));
  expectNothingIsLeft();
}

TEST_F(Dialogs, ExplainInPictures) {
  tables().String.AddParams(R"([{"key":1,"strA":"一"},{"key":2,"strA":"二"},{"key":3,"strA":"三"}])");
  for (std::uint32_t id : {1, 2, 3}) addLayout(id, "icon_i0000" + std::to_string(id));
  const auto open = [this](int count) {
    std::vector<UIDialogHolder::DT_INFO> pages;
    // A picture id and a string key, both running through 1, 2, 3, so a fourth page would be like
    // the first.
    for (int i = 0; i < count; ++i) pages.push_back({static_cast<std::uint32_t>(i % 3 + 1), i % 3 + 1});
    await(UIDialogHolder::OpenTutorial(pages, [this] { tell("read"); }));
    client().frames(10);
  };
  const auto shown = [this] {
    std::string all = textOf("DialogHolder/…/Label_title") + " " + textOf("DialogHolder/…/Label_page_01") +
                      "/" + textOf("DialogHolder/…/Label_page_02");
    for (const char* name : {"btn_arrow_l", "btn_arrow_r", "btn_close"})
      if (find(std::string("DialogHolder/…/") + name)->isActiveInTree()) all += std::string(" ") + name;
    return all;
  };
  open(3);
  EXPECT_EQ(shown(), "一 1/3 btn_arrow_r");
  client().back();  // not yet
  client().tap("DialogHolder/…/btn_arrow_r");
  EXPECT_EQ(shown(), "二 2/3 btn_arrow_l btn_arrow_r");
  client().frames(30);
  // Dragging to the left turns to the next page, once the frames above have let the last turn come
  // to rest.
  client().drag("DialogHolder/…/page_tex01", {-400, 0});
  client().frames(30);
  EXPECT_EQ(shown(), "三 3/3 btn_arrow_l btn_close");
  client().tap("DialogHolder/…/btn_arrow_l");
  // Having seen the last page once is enough: the close button stays on the way back.
  EXPECT_EQ(shown(), "二 2/3 btn_arrow_l btn_arrow_r btn_close");
  EXPECT_THAT(takeStory(), IsEmpty());
  client().back();
  EXPECT_THAT(takeStory(), ElementsAre("read", "answer yes"));
  expectNothingIsLeft();

  Tasks::get().run([this]() -> Task<> {
    if (co_await UIDialogHolder::OpenTutorial({{2, 2}})) tell("read");
  });
  client().frames(10);
  EXPECT_EQ(shown(), "二 1/1 btn_close");
  client().tap("DialogHolder/…/btn_close");
  expectNothingIsLeft();
}

TEST_F(Dialogs, ShowHowFarSomethingHasCome) {
  // More done than there is to do; it must show 5/5 and 100, not 7/5 and 140.
  UIGageDialog::Progress progress{7, 5};
  const auto open = [&] {
    // Progress is read through the function while the dialog is open, so the changes below arrive
    // without another call.
    await(UIGageDialog::Open({"取得中", "お待ちください", "{0}/{1}", "完了", "終わりました"},
                             [&] { return progress; }));
    client().frames(10);
  };
  open();
  EXPECT_EQ(textOf("DialogHolder/…/Label_data_download"), "5/5");
  EXPECT_EQ(textOf("DialogHolder/…/Label_num_percent"), "100");
  progress = {999, 1000};
  client().back();
  client().frames(10);
  // 99.9 is cut to 99, so 100 does not appear before everything has come.
  EXPECT_EQ(textOf("DialogHolder/…/Label_num_percent"), "99");
  EXPECT_EQ(find("DialogHolder/…/gage")->get<Slider>()->value(), 1 - 0.999f);  // what is left
  progress = {59, 100};
  client().frames(10);
  EXPECT_EQ(textOf("DialogHolder/…/Label_num_percent"), "59");

  progress.isSuccess = true;
  client().frames();
  EXPECT_EQ(textOf("DialogHolder/…/Label_title"), "完了");
  client().tap("DialogHolder/…/next_btn");
  // The answer does not come with the tap but only in the frames after it.
  EXPECT_THAT(takeStory(), IsEmpty());
  expectNothingIsLeft();
  EXPECT_THAT(takeStory(), ElementsAre("answer yes"));

  // A result of false closes it without a tap, and the answer is no.
  progress.isSuccess = false;
  open();
  expectNothingIsLeft();
  EXPECT_THAT(takeStory(), ElementsAre("answer no"));
}

TEST_F(Dialogs, AskBeforeThePlayerLeaves) {
  using Table::eDialogDataTable;
  addDialog(eDialogDataTable::SYSTEM_GAME_END, Mode::BUTTON_2, CloseMode::CP_AUTO);
  addDialog(eDialogDataTable::OPTION_BACK_TO_TITLE, Mode::BUTTON_2, CloseMode::CP_AUTO);
  // Pushed after the screen's handler, so it gets the back key first.
  const Token quits = bs::App->PushApplicationBack(SelectGameEnd);
  client().back();
  client().tap("DialogHolder/…/btn_dialog_l");
  client().frames(10);
  EXPECT_FALSE(Engine::get().quitting());
  client().back();
  client().tap("DialogHolder/…/btn_dialog_r");
  EXPECT_TRUE(Engine::get().quitting());
  client().frames(10);

  SelectReturnTitle();
  client().tap("DialogHolder/…/btn_dialog_r");
  // The exchange takes the request back, so that no change of scene is left over after the check.
  EXPECT_EQ(std::exchange(bsSceneManager::Instance()->Next, bsScene::NULL_), bsScene::TITLE);
}

TEST_F(Dialogs, CanBeTouchedWhileTheScreenCanNot) {
  const auto holder = UIDialogHolder::Instance();
  holder->SetInvalidTap(true);
  EXPECT_FALSE(client().reaches("screen"));
  UIDialogHolder::Open(notice);
  client().tap("DialogHolder/…/btn_dialog_c");
  client().frames(10);
  holder->SetInvalidTap(false);

  // A second hold on the blur: closing the dialog gives up only the dialog's own.
  Token blur = UIModalBackground::Instance()->Blur();
  UIDialogHolder::Open(notice);
  client().tap("DialogHolder/…/btn_dialog_c");
  client().frames(10);
  EXPECT_TRUE(holder->IsBlur());
  blur.drop();
  expectNothingIsLeft();
}

TEST_F(Dialogs, FindAllTheyNeedInTheirLayouts) {
  // Each class is held against its layout; 00 and 03 share one class, so both must have the parts
  // it binds.
  BindingCheck check;
  for (const char* name : {"UI/cmn_dialog_00", "UI/cmn_dialog_03"}) check.use<UINormalDialog>(name);
  check.use<UIInputDialog>("UI/cmn_dialog_01");
  check.use<UIWebViewDialog>("UI/cmn_dialog_02");
  check.use<UIWebViewFullDialog>("UI/cmn_dialog_05");
  check.use<UIKiyakuDialog>("UI/ui_title_kiyaku_dialog");
  check.use<UITutorialDialog>("UI/ui_tutorial_dialog");
  check.use<UIGageDialog>("UI/option_dl_dialog_02");
  EXPECT_THAT(check.problems(), IsEmpty());
}
