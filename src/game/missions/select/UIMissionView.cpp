// The map of the sea of clouds, with the islands or with the events: where an area and its stage are chosen.
#include <map>

#include "app/device/Device.h"
#include "app/device/gsURLScheme.h"
#include "data/gdOutGame.h"
#include "engine/touch/DragObject.h"
#include "engine/touch/EventTrigger.h"
#include "game/Screens.h"
#include "game/developer/UINormalMissionStageSelect_Debug.h"
#include "game/menus/Destinations.h"
#include "game/missions/select/MissionMapPicture.h"
#include "game/missions/select/UINormalMissionTabMenu.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/eIdTutorial.h"
#include "ui/view/bsFadeManager.h"
#include "ui/widgets/bsEasing.h"

namespace {

// ---- the rules

constexpr gdOutGameMissionSet liftsTheClouds{10022}, endsTheJourney{10040};
constexpr float MapMoveTime = 0.5f;

bool isNormal() { return gdOutGame::Instance()->IsNormalMission; }
// From the events there is a way back to the normal missions in any case; the way to the events
// needs one in session.
bool hasOtherMode() { return !isNormal() || Destinations::CheckEventInSession(); }

// The one that a link has named, open or not; else the newest.
std::uint16_t startingArea() {
  const auto areas = gdOutGameMissionArea::OfMode();
  if (auto& link = gsURLScheme::Instance()->TransInfo; link.IsSceneTransition()) {
    const auto named = std::ranges::find(areas, link.GetOption1_ULong(), &gdOutGameMissionArea::id);
    // The link is used up here, after its id has been read and whether or not this mode has such
    // an area. A name that isn't found gives 0, for which Init opens the list without an area.
    link.ClearOptionInfo();
    return named != areas.end() ? named->id : 0;
  }
  const auto open = openNewestFirst(areas);
  return open.empty() ? 0 : open.front().id;
}

// Asks nothing during the first tutorial, after an earlier response or before endsTheJourney is
// cleared. Left is noted as a no; Right is noted as a yes and opens the address if there is one.
// Other answers note nothing.
Task<> PleaseReview() {
  if (gsTutorial::IsFirstTutorial() || gsTutorial::CheckRespondedReview() || !endsTheJourney.IsClear())
    co_return;
  const auto answer = co_await UIDialogHolder::OpenVariable(Dialog::SYSTEM_REVIEW);
  if (answer == UINormalDialog::Left) gsTutorial::NoReview();
  if (answer != UINormalDialog::Right) co_return;
  gsTutorial::YesReview();
  if (!gdUserData::UrlReview().empty()) Device::get().openAddress(gdUserData::UrlReview());
}

// ---- what is seen

struct UIMissionAreaIcon : UIBase {
  Add<UICommonButton> _btn{this, "area_icon_collider"};
  Get<DragObject> _drag{this, "area_icon_collider"};
  Get<TweenPosition> _arrow{this, "areaserect_arrow"};
  Get<Label> _name{this, "area_name_win/Label"};

  void SetDispArrow(bool bounces) {
    _arrow->setEnabled(bounces);
    // A tween that is just switched off would stop where it is, so the arrow is put back to its
    // start.
    if (!bounces) _arrow->setFactor(0);
  }
};

class UINormalMissionStageSelect : public UINormalMissionStageSelect_Debug {
 public:
  // Taps are dropped while the map is busy. An id that has no table row opens the list without an
  // area; the others move the map there first.
  void OnClickAreaIcon(std::uint16_t areaID) {
    if (isBusy()) return;
    gdOutGameMissionArea{areaID}.Master() ? AreaIconFocus(areaID, MapMoveTime) : OpenList(0);
  }

  // Moves the map like a tap on an icon, but opens no list.
  void Debug_AreaIconFocus(std::uint16_t areaID) override {
    if (!isBusy()) glideTo(areaID, MapMoveTime);
  }

  void CloseList() {
    // Nothing here clears _listObject. OpenList and the click handler count on it testing false
    // once its object is destroyed.
    if (_listObject) _listObject->object()->destroyAtOnce();
    currentAreaID = 0;
    SetAboutButton(0);
    showIcons(true);
  }

  void OnAwake() override {
    MissionMapPicture::Show(dragObjMapTex);
    // The icons are made before SetAboutButton and Init, which both go through areaIconData.
    for (const auto area : openNewestFirst(gdOutGameMissionArea::OfMode())) CreateAreaIcon(area);
    SetPageGuide(isNormal() ? Text::VIEWCOMMENT_NormalMission : Text::VIEWCOMMENT_EventMission);
    labelMode->setText(gdTable::GetString(isNormal() ? Text::MISSION_EVENT : Text::MISSION_MAIN));
    buttonEvent->SetCallback(
        [] { ViewHolder()->ChangeView(isNormal() ? View::UIEventMissionView : View::UINormalMissionView); });
    buttonEvent->SetActive(hasOtherMode());
    SetAboutButton(0);
    cloud->setActive(!gsTutorial::IsClearSky());
    run(Init());
  }

  // An arrow on each side on which the map goes on.
  void OnUpdate() override {
    // The limit is taken 5 short, so an arrow goes out when the map is nearly at its edge. If the
    // map can move 400, the east arrow shows while x is above -395.
    const Vec2 at = map->object()->position().xy(),
               most = MissionMapPicture::MaxPosition(dragObjMapTex) - Vec2(5, 5);
    _arrowN->setAlpha(at.y > -most.y ? 1 : 0);
    _arrowE->setAlpha(at.x > -most.x ? 1 : 0);
    _arrowW->setAlpha(at.x < most.x ? 1 : 0);
    _arrowS->setAlpha(at.y < most.y ? 1 : 0);
  }

 private:
  void CreateAreaIcon(gdOutGameMissionArea area) {
    const auto object = cmnUIUtility::CreatePrefab(area.Master()->icon, map->object());
    // An area whose icon can't be made gets no entry in areaIconData, so glideTo refuses it and
    // AreaIconFocus opens no list for it.
    if (!object) return;
    object->setName(formatText("area_icon_{0:D3}", area.id));
    object->setPosition(MissionMapPicture::PlaceOf(area));
    const auto icon = areaIconData[area.id] = object->add<UIMissionAreaIcon>();
    icon->_name->setText(cmnUtilities::StringCutter(area.Master()->name, 6));
    icon->_btn->SetCallback([this, area] { OnClickAreaIcon(area.id); });
    // A drag that begins on an icon moves the map and not the icon.
    icon->_drag->target = map;
    icon->_drag->region = map->object()->getInParents<Panel>();
  }

  // ---- what happens

  Task<> Init() {
    // The clouds lift when their mission is cleared and the sky isn't yet noted as clear;
    // CloudEffect notes it.
    const bool lifts = !gsTutorial::IsClearSky() && liftsTheClouds.IsClear();
    // The list that opens by itself on arrival is silent, except after the clouds have lifted.
    _soundcancel = !lifts;
    if (lifts)
      co_await CloudEffect();
    else
      co_await nextFrame();

    // This isn't awaited, so the map gets its handlers and its list without waiting for an answer.
    run(PleaseReview());
    // The press that closes the list doesn't open it again when it ends as a tap.
    eventTriggerMap->press.subscribe(this, [this] {
      // This has to be noted before CloseList takes the list away.
      pressClosed = bool(_listObject);
      CloseList();
    });
    eventTriggerMap->click.subscribe(this, [this] {
      if (!pressClosed && !_listObject) OpenList(0);
    });
    // An area of 0 opens the list without one. Otherwise the map goes to the area: at once with a
    // time of 0, or in half a second after the clouds have lifted.
    if (const auto area = gdOutGame::Instance()->Temp.area)
      AreaIconFocus(area, lifts ? MapMoveTime : 0);
    else
      OpenList(0);
  }

  Task<> CloudEffect() {
    // The lock is held by a local, so it lasts through the waits below until the coroutine ends.
    const Token noTouch = UIDialogHolder::lockScreen();
    for (const auto& [id, icon] : areaIconData) icon->SetActive(false);
    buttonEvent->SetActive(false);
    // The map is moved against the place of the clouds to bring them to the middle: clouds at
    // (120, -40) put it at (-120, 40).
    map->object()->setPosition(Vec2{} - cloud->position().xy());
    // The effect would be lost behind a change of view or a fade, so it waits until both are over.
    co_await until([] { return !ViewHolder()->IsDisableChange() && bsFadeManager::Instance()->IsFinish(); });
    co_await seconds(0.2);

    const auto tweens = cloud->add<UITweenManager>();
    tweens->InitFromObject(cloud);
    tweens->playOnce(1, [cloud = cloud] { cloud->setActive(false); });
    co_await seconds(1);
    for (const auto& [id, icon] : areaIconData) icon->SetActive(true);
    gsTutorial::OnClearSky();
    co_await seconds(0.5);
    // The button comes back on the same condition as in OnAwake, so it stays hidden if there is no
    // other mode to go to.
    buttonEvent->SetActive(hasOtherMode());
  }

  // glideTo starts the movement and returns, so the list opens while the map is still on its way.
  // An area without an icon does neither.
  void AreaIconFocus(std::uint16_t areaID, float time) {
    if (glideTo(areaID, time)) OpenList(areaID);
  }

  bool glideTo(std::uint16_t areaID, float time) {
    if (!areaIconData.contains(areaID)) return false;
    runAlone(glide(MissionMapPicture::Focusing(dragObjMapTex, {areaID}), time));
    return true;
  }

  Task<> glide(Vec2 to, float time) {
    const Vec2 from = map->object()->position().xy();
    // With a time of 0 the loop is skipped, which also avoids the division, and the map jumps to
    // its goal. With 0.5 and frames of 0.2 it is drawn at 0, 0.2 and 0.4, short of the end, so the
    // last line has to set the exact place.
    for (float gone = 0; gone < time; gone += Clock::get().frameTime()) {
      map->object()->setPosition(from + (to - from) * bsEasing::easeInOutCubic(0, 1, gone / time));
      co_await nextFrame();
    }
    map->object()->setPosition(to);
  }

  void OpenList(std::uint16_t areaID) {
    // This is set before Show, because the tab callback reads it when it is called and not when it
    // is made.
    currentAreaID = areaID;
    // A list that is already open is kept and just shows the other area; the callbacks and the
    // sound belong to making a new one.
    if (!_listObject) {
      _listObject = cmnUIUtility::CreatePrefab(Resource::ui_normal_mission_stage_list, object())
                        ->add<UINormalMissionTabMenu>();
      _listObject->onArea = [this](std::uint16_t area) { OnClickAreaIcon(area); };
      _listObject->onTab = [this](bool isStageTab) { SetAboutButton(isStageTab ? currentAreaID : 0); };
      // The exchange uses up the flag: if it was set, this list is silent and the next one is
      // heard.
      if (!std::exchange(_soundcancel, false)) gsSound::PlaySE(SE::SE_SELECT);
    }
    _listObject->Show(areaID);
    showIcons(false);
  }

  // But for those that the tables have no more.
  void showIcons(bool canBeTapped) {
    for (const auto& [id, icon] : areaIconData) {
      icon->SetActive(gdOutGameMissionArea{id}.Master() != nullptr);
      // The icons stay in sight while the list is open; what is switched off is the part that
      // takes the taps.
      icon->_btn->SetActive(canBeTapped);
    }
  }

  void SetAboutButton(std::uint16_t areaID) {
    const auto* row = gdOutGameMissionArea{areaID}.Master();
    const std::string url = row ? row->url : "";
    // A url that is empty or just the word URL counts as none and hides the button.
    buttonAreaOverview->SetActive(!url.empty() && url != "URL");
    buttonAreaOverview->SetCallback([url] { UIDialogHolder::OpenWebViewFull(url); });
    // The arrow bounces over the icon of this area and rests over the others. An id of 0, as
    // CloseList passes it, stills them as long as no icon has that id.
    for (const auto& [id, icon] : areaIconData) icon->SetDispArrow(id == areaID);
  }

  Add<UICommonButton> buttonAreaOverview{this, "menu/anchor_about_area_btn/about_area_btn"};
  Add<UICommonButton> buttonEvent{this, "menu/anchor_mode_change_btn/mode_change_btn"};
  Get<Label> labelMode{this, "menu/anchor_mode_change_btn/mode_change_btn/mode_label"};
  Get<Widget> _arrowS{this, "map_arrow/anchor_s"};
  Get<Widget> _arrowN{this, "map_arrow/anchor_n"};
  Get<Widget> _arrowE{this, "map_arrow/anchor_e"};
  Get<Widget> _arrowW{this, "map_arrow/anchor_w"};
  // This has to stay above dragObjMapTex and cloud, which are bound beneath it: members are
  // initialised in the order of their declaration.
  Get<Widget> map{this, "worldmap_tex/scroll view/Sprite"};
  Add<EventTrigger> eventTriggerMap{this, "worldmap_tex/scroll view/Sprite"};
  Get<Picture> dragObjMapTex{map, "mapcut_1"};
  Get<SceneObject> cloud{map, "kumo_eff"};
  std::map<std::uint16_t, Ref<UIMissionAreaIcon>> areaIconData;
  Ref<UINormalMissionTabMenu> _listObject;  // while it is open
  std::uint16_t currentAreaID = 0;          // whose stages it lists
  bool _soundcancel = false, pressClosed = false;
};
PART(UINormalMissionStageSelect);

template <bool isNormalMission>
class UIMissionViewBase : public UIView {
  Ref<UINormalMissionStageSelect> uiScriptMain;

  // Not when the player comes back to it: the map then shows the area that was left.
  void OnAwake() override {
    // The mode is set up first, since startingArea chooses among the areas of the current mode.
    gdOutGame::InitMission(isNormalMission);
    gdOutGame::Instance()->Temp.area = startingArea();
  }

  void OnStart() override {
    uiScriptMain = Show<UINormalMissionStageSelect>(Resource::ui_normal_mission_stage_select);
    gsTutorial::CheckToPlaySceneByTutorialInPass(isNormalMission ? Table::eIdTutorial::eT_SBMission
                                                                 : Table::eIdTutorial::eT_SBEvent);
  }

  void OnChangeViewPreProcess(int, bool, std::function<void()> changeViewProcess) override {
    // The list is closed before the view changes. The change itself comes as a callback, so it has
    // to be called here to go ahead, also when there is no map yet.
    if (uiScriptMain) uiScriptMain->CloseList();
    changeViewProcess();
  }
};

class UINormalMissionView : public UIMissionViewBase<true> {};
PART(UINormalMissionView);

class UIEventMissionView : public UIMissionViewBase<false> {};
PART(UIEventMissionView);

}  // namespace
