/*
 * Lets a seeded random player loose in a small game made of real layouts: five views full of
 * buttons, one with a list, and dialogs of many kinds. Walk fills the tables, starts the engine
 * and offers the moves, from which step() draws one at a time. After 10,000 steps a newly entered
 * HOME must hold as many components as before the walk, each view must have been seen, and no
 * error may have been logged.
 */
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "engine/base/Random.h"
#include "engine/content/Resources.h"
#include "engine/touch/Input.h"
#include "engine/ui/Painter.h"
#include "game/tutorial/gsTutorial.h"
#include "net/bsNetworkManager.h"
#include "tables/ids/Values.h"
#include "tables/ids/eM_Resource.h"
#include "tables/rows/DialogInputTable.h"
#include "tables/rows/StringTable.h"
#include "tables/rows/WebViewTable.h"
#include "ui/Scenes_test.h"
#include "ui/dialog/UIDialogHolder.h"
#include "ui/list/UIListBase.h"
#include "ui/list/UISortDialog.h"
#include "ui/view/UIViewHolder.h"
#include "ui/widgets/ShowPicture.h"
#include "ui/widgets/UICommonButton.h"

namespace {

using Table::eM_Resource;

// Keys of the rows that Walk adds to the dialog table: 1, 2 and 3.
enum Dialogs { question = 1, notice, leaving };
// The crossroads take the keys home to home + 4 and the stall the next one, so home + below(views
// + 1) can hit all six.
constexpr int home = UIViewHolder::home, views = 5, stall = home + views;

// Buttons to all other views, back, and to dialogs of all kinds.
struct Crossroads : UIBase {
  void OnAwake() override {
    // The view that the button stands in is among them, so a change to where one already is gets
    // tried too.
    for (int view = home; view < home + views; ++view)
      add("view " + std::to_string(view), [view] { ViewHolder()->ChangeView(view); });
    add("stall", [] { ViewHolder()->ChangeView(stall); });
    add("back", [] { ViewHolder()->BackView(); });
    // Generic, because the dialogs answer with different arguments. It counts in this object, so
    // an answer needs the crossroads to be still there.
    const auto heard = [this](auto&&...) { ++answers_; };
    add("notice", [=] { UIDialogHolder::Open({notice, {"2"}}, {.any = heard}); });
    add("question", [this] { ask(); });
    // Its right button opens the next dialog from inside the answer to this one.
    add("wide", [this] { UIDialogHolder::OpenVariable(question, {.right = [this] { ask(); }}); });
    add("input", [=] { UIDialogHolder::OpenInput(1, "名前", false, heard); });
    add("page", [=] { UIDialogHolder::OpenWebView({"http://127.0.0.1:1/", "お知らせ"}, heard); });
    add("terms", [=] { UIDialogHolder::OpenKiyaku({"http://127.0.0.1:1/", "規約"}, heard); });
    add("full page", [=] { UIDialogHolder::OpenWebViewFull({"http://127.0.0.1:1/", ""}, heard); });
    add("tutorial", [=] { UIDialogHolder::OpenTutorial({{2, 1}, {2, 1}}, heard); });
    add("sort", [this] {
      // Static, so that all crossroads share one choice and it outlives each of them.
      static SortValues values{1};
      UISortDialog::Open(eM_Resource::ui_unit_sort, values, {{"select_01/sort_00", 1}}, [this] { ask(); });
    });
  }

 private:
  // Left and right change the view from within the dialog's answer, and any counts the answer in
  // the same part that such a change takes away.
  void ask() {
    UIDialogHolder::Open(question, {.any = [this](auto) { ++answers_; },
                                    .left = [] { ViewHolder()->BackView(); },
                                    .right = [] { ViewHolder()->ChangeView(home); }});
  }
  void add(const std::string& name, std::function<void()> tap) {
    const auto button = Resources::get().layout("UI/parts/button")->clone(object());
    button->setName(name);
    // Four to a row, 220 apart, with the rows going down by 80. The sixth button has count_ 5, so
    // column 1 and row 1, and stands at (-110, 120).
    button->setPosition(
        {static_cast<float>(count_ % 4) * 220 - 330, 200 - static_cast<float>(count_ / 4) * 80});
    button->add<UICommonButton>()->SetCallback(std::move(tap));
    ++count_;
  }
  int count_ = 0, answers_ = 0;
};

// A list whose rows load pictures, and ask before they go.
struct Stall : UIBase {
  Add<UIListBase> list{this, "list_scroll/scrollview/grid"};
  void OnAwake() override {
    list->AddRow<SceneObject>(eM_Resource::ui_list_00, "thing_{0}", [this](SceneObject& row, int) {
      // Resource 2, which Walk registers as an icon.
      ShowPicture(row.getInChildren<Picture>(), 2);
      row.findInChildren("btn_list_00")->getOrAdd<UICommonButton>()->SetCallback([this] {
        // ListMax is read when the answer comes, not when the button is tapped. The list just gets
        // shorter by one, whichever row was asked about: 50, then 49.
        UIDialogHolder::Open(question, {.right = [this] { list->UpdateListData(list->ListMax - 1); }});
      });
    });
    list->InitListData(50);
  }
};

// Asks before it lets go, every other time.
struct AskingView : UIView {
  int visits = 0;
  // The change goes on only when go is called. visits counts attempts to leave, not arrivals: the
  // first makes it 1 and asks, with go waiting behind the right button; the second makes it 2 and
  // goes at once, even if the question was declined.
  void OnChangeViewPreProcess(int, bool, std::function<void()> go) override {
    if (++visits % 2 == 0) return go();
    UIDialogHolder::Open(leaving, {.right = go});
  }
  BackMode BackButtonMode() const override { return BackMode::BackView; }
};

struct Walk : testing::Test, TestScenes {
  // Stands before engine, which gets a pointer to it from options(): members are built in this
  // order and destroyed in the reverse one.
  SteppedTime time;
  Engine engine{options(time)};
  std::vector<std::string> errors;

  Walk() {
    addLayout(1, "UI/ui_outgame_bg");
    for (const auto& [id, name] :
         std::map<std::uint32_t, std::string>{{eM_Resource::cmn_dialog_00, "cmn_dialog_00"},
                                              {eM_Resource::cmn_dialog_01, "cmn_dialog_01"},
                                              {eM_Resource::cmn_dialog_02, "cmn_dialog_02"},
                                              {eM_Resource::cmn_dialog_03, "cmn_dialog_03"},
                                              {eM_Resource::cmn_dialog_05, "cmn_dialog_05"},
                                              {eM_Resource::ui_title_kiyaku_dialog, "ui_title_kiyaku_dialog"},
                                              {eM_Resource::ui_tutorial_dialog, "ui_tutorial_dialog"},
                                              {eM_Resource::ui_header_page_title, "ui_header_page_title"},
                                              {eM_Resource::ui_header_home, "ui_header_home"},
                                              {eM_Resource::ui_unit_sort, "ui_unit_sort"}})
      addLayout(id, "UI/" + name);
    // Parts and views are registered under the names that the rows below use.
    add<Crossroads>("Crossroads");
    add<AskingView>("AskingView");
    addView({.key = 1, .name = "UIResident"}, {{eM_Resource::ui_header_home, "UIHeaderHome", false},
                                               {eM_Resource::ui_header_page_title, "UIHeaderTitle", false}});
    addLayout(eM_Resource::ui_gift_box, "UI/ui_gift_box");
    addLayout(eM_Resource::ui_list_00, "UI/ui_list_00");
    add<Stall>("Stall");
    addView({.key = stall, .title_id = 1, .bg_visible = 1, .name = "StallView"},
            {{eM_Resource::ui_gift_box, "Stall"}});
    addLayout(2, "icon_i10001");
    // All show the same crossroads, and the parity of the key decides whether a view asks before
    // it is left. Only home erases the history.
    for (int view = home; view < home + views; ++view)
      addView({.key = view,
               .title_id = view - home,
               .erase_history = view == home,
               .name = view % 2 == 0 ? "PlainView" : "AskingView"},
              {{1, "Crossroads"}});
    for (const int id : {question, notice, leaving}) {
      Table::DialogDataTableRow row;
      row.key = id;
      // The notice has a single button, while question and leaving need two for their left and
      // right answers.
      row.mode = id == notice ? Table::eDialogDataTableButtonMode::BUTTON_1
                              : Table::eDialogDataTableButtonMode::BUTTON_2;
      row.close_mode = Table::eDialogDataTableCloseButtonMode::CP_AUTO;
      // The text is just the first argument, so each caller supplies the whole wording.
      row.text = "{0}";
      tables().DialogData.AddParam(row);
    }
    tables().DialogInput.AddParams(R"([{"key":1,"char_limit":10,"title":"名前"}])");
    // Keeps errors alone; lines of other levels are dropped. The sink holds this, which is why the
    // destructor has to remove it.
    Log::setSink([this](Log::Level level, std::string_view line) {
      if (level == Log::Level::Error) errors.emplace_back(line);
    });
    startIn(engine);
    gdUserData::CreateInstance();  // for the headers
    gdUserData::General().SetTutorialInit(gsTutorial::FirstTutorialLastStep);
    bsNetworkManager::CreateInstance();
    Resources::get().makeBlankPictures();
  }
  ~Walk() { Log::setSink({}); }

  // Nobody watches: hardly a frame is drawn.
  static EngineOptions options(SteppedTime& time) {
    EngineOptions all;
    all.headless = true;
    all.drawEvery = 1000;
    // The same seed for each run, together with stepped time, so that a walk that failed can be
    // taken again.
    all.seed = 1;
    all.time = &time;
    return all;
  }
  void frames(int count = 1) {
    while (count-- > 0) engine.frame();
  }
  // Gives up after 600 frames. The ASSERT leaves only this function, so the caller carries on
  // after a failure.
  void until(const std::function<bool()>& condition) {
    for (int i = 0; i < 600 && !condition(); ++i) frames();
    ASSERT_TRUE(condition());
  }
  void back() {
    Input::get().releaseBack();
    frames();
  }

  // Out of 1000 choices, 5 request a scene, 55 follow a link, 90 go back and 150 just wait. Of the
  // other 700, which press the screen, 550 aim at a button and 150 at a random point: a choice of
  // 700 looks for a button, one of 900 keeps the point.
  void step() {
    Random& random = Random::get();
    const int choice = random.below(1000);
    if (choice < 5) return changeScene(random.below(4));
    if (choice < 60) return follow(home + random.below(views + 1));
    if (choice < 150) return back();
    if (choice < 300) return frames(random.below(20));
    Vec2 from{static_cast<float>(random.below(960)), static_cast<float>(random.below(720))};
    // Aiming is not hitting: press() sends a mere point, so whatever lies on top there gets the
    // finger. If there is no button, the random point stays.
    if (choice < 850)
      if (const auto button = anyButton()) from = middleOf(*button);
    // One press in ten is a drag, straight up or down by at most 100; the others stay where they
    // began.
    const bool drags = random.below(10) == 0;
    press(from, drags ? Vec2{0, static_cast<float>(random.below(200) - 100)} : Vec2{});
    frames(random.below(4));
  }
  // Frames run between down and up, so that the game sees the finger resting. Without a way it is
  // a tap.
  void press(Vec2 from, Vec2 way = {}) {
    Input::get().fingerDown(1, from);
    frames();
    if (way != Vec2{}) Input::get().fingerMoved(1, from + way), frames(2);
    Input::get().fingerUp(1, from + way);
    frames();
  }
  // A link, whatever is open.
  void follow(int view) {
    // During a change of scene there may be no holder; then the step only waits.
    if (const auto holder = UIBase::ViewHolder()) holder->ChangeView(view);
    frames(Random::get().below(4));
  }
  void changeScene(int choice) {
    // One in four goes to the title, the others enter HOME, possibly from HOME itself.
    bsSceneManager::Instance()->Request(choice == 0 ? bsScene::TITLE : bsScene::HOME);
    frames(2);
  }
  static Ref<SceneObject> anyButton() {
    std::vector<Ref<UIButtonEx>> all;
    for (const auto& root : World::get().roots())
      for (const auto& button : root->getAllInChildren<UIButtonEx>(false)) all.push_back(button);
    // Drawn evenly from the buttons of all roots. The empty case is caught first, as there would
    // be no index to draw.
    return all.empty() ? nullptr
                       : all[static_cast<std::size_t>(Random::get().below(std::ssize(all)))]->object();
  }
  static Vec2 middleOf(const SceneObject& object) {
    const auto camera = Painter::get().cameraOf(object);
    // An object that no camera shows yields the origin.
    return camera ? camera->toScreen(object.worldPosition()) : Vec2{};
  }

  // The HOME scene as it is when it has just been entered: how many objects stand in it.
  int freshHome() {
    bsSceneManager::Instance()->Request(bsScene::HOME);
    // Lets the request take hold first, or the wait below could be content with the view of the
    // old scene.
    frames(3);
    until([] { return UIBase::ViewHolder()->Current() && !UIBase::ViewHolder()->IsDisableChange(); });
    frames(30);
    int objects = 0;
    // Counts components, so one that is left on a surviving object shows up as well.
    for (const auto& root : World::get().roots()) objects += std::ssize(root->getAllInChildren<Component>());
    return objects;
  }
};

}  // namespace

TEST_F(Walk, LeavesNothingBehind) {
  // Taken in the same way as the count after the walk, so that the two can be compared exactly.
  const int before = freshHome();
  std::map<int, int> seen;
  for (int i = 0; i < 10'000; ++i) {
    step();
    if (const auto holder = UIBase::ViewHolder(); holder && holder->Current())
      ++seen[holder->Current()->ViewId()];
  }
  EXPECT_EQ(std::ssize(seen), views + 1);
  EXPECT_EQ(freshHome(), before);
  EXPECT_THAT(errors, testing::IsEmpty());
  for (const auto& camera : Painter::get().cameras()) EXPECT_FALSE(camera->blurred);

  // After all that, plain navigation still has to work. View 4 has an even key and so is a
  // PlainView, which can be left without a question.
  press(middleOf(*World::get().find("ui_outgame_bg(Clone)/view 4")));
  until([] {
    return UIBase::ViewHolder()->Current()->ViewId() == 4 && !UIBase::ViewHolder()->IsDisableChange();
  });
  frames(30);
  back();
  until([] { return UIBase::ViewHolder()->Current()->ViewId() == home; });
}
