/*
 * Lets the player step through six pages and writes each choice straight into the NewAvatar that
 * the caller handed over. A table ties each group of buttons to a field of the avatar. A tap goes
 * through choose, which stores the value, redraws the markers and faces and tells the caller
 * through OnChange. UpdateTop2MakeAfter has to come before the first tap on a choice, since
 * _avatar is null until then.
 */
#include "game/avatars/make/UIAvatarMake.h"

#include "engine/base/Random.h"
#include "game/Screens.h"
#include "game/avatars/UIAvatarUtility.h"
#include "game/avatars/make/NewAvatar.h"
#include "tables/rows/M_Equip.h"
#include "ui/common/cmnUIUtility.h"

namespace {

// One kind of choice. Where there are more values than buttons, those of the chosen one's page are offered.
struct MakeChoice {
  const char* group;  // below the select window; its buttons are "ic_NN/icon"
  // The outfits share page1 with the two bodies, so they begin at ic_02: outfit 1 is ic_03.
  int first, count;
  std::uint8_t NewAvatar::*field;
  std::uint32_t marker = Resource::ic_forcus_cur;

  Ref<SceneObject> button(Ref<SceneObject> window, int index) const {
    return window->find(formatText("{0}/ic_{1:D2}/icon", group, first + index));
  }
};

// wireChoices makes one marker per row and UpdateInfo walks the markers in step with the rows, so
// both depend on this order.
constexpr MakeChoice makeChoices[] = {
    {"page1", 0, 2, &NewAvatar::body},
    {"page1", 2, UIAvatarItemList::resEquipBodyMax, &NewAvatar::outfit},
    {"page2", 0, 8, &NewAvatar::hair},
    {"page3", 0, 8, &NewAvatar::face},
    {"page4/hair", 0, 8, &NewAvatar::hair_color, Resource::ui_avatar_ic_forcus_cur},
    {"page4/eye", 0, 4, &NewAvatar::eyes_color, Resource::ui_avatar_ic_forcus_cur},
    {"page5", 0, 8, &NewAvatar::voice},
    {"page6", 0, UIAvatarItemList::resEquipWeaponMax, &NewAvatar::weapon},
};

enum MakeSlide { MakeSlideIn, MakeSlideOut };

}  // namespace

UIAvatarMake::UIAvatarMake() {
  _lumoskry.bind(this, "");
  _tween.bind(this, "");
  _buttonOK.bind(this, "btn_ok");
  _label_step.bind(this, "step_title/Label_step_name");
  _avatar_name.bind(this, "Label_avatar_name");
  _buttonLeft.bind(this, "main_window/btn_step_arrow_l");
  _buttonRight.bind(this, "main_window/btn_step_arrow_r");
  _select_window.bind(this, "main_window/select_window");
  _buttonPage01.bind(_select_window, "page3/btn_page1");
  _buttonPage02.bind(_select_window, "page3/btn_page2");
  _faceIcons.bind(_select_window, "page3/ic_{0:D2}/icon/ic");
  _faceLabels.bind(_select_window, "page3/ic_{0:D2}/Label{0:D2}");
  _buttonPlay.bind(_select_window, "page5/btn_resson");
}

void UIAvatarMake::OnAwake() {
  _tween->InitFromObject(object());
  wireChoices();
  nameWeapons();

  std::vector<UITabs::Tab> steps;
  for (int step = 1; step <= stepCount; ++step)
    steps.push_back({object()->find(formatText("road_map/btn_step{0}", step))->add<UICommonButton>(),
                     _select_window->find(formatText("page{0}", step))});
  _road_map.Set(std::move(steps), [this](int page) { SetPage(page); });
  // SetPage hides the arrow at either end, which keeps these two within the six steps.
  _buttonLeft->SetCallback([this] { _road_map.Select(_road_map.Selected() - 1); });
  _buttonRight->SetCallback([this] { _road_map.Select(_road_map.Selected() + 1); });

  // The face in the same place of the other page is chosen with it.
  _face_pages.Set({{_buttonPage01}, {_buttonPage02}}, [this](int page) {
    // Face 3 becomes 1 * 8 + 3 = 11 on the second page. Before UpdateTop2MakeAfter there is no
    // avatar to write to.
    if (_avatar) choose(&NewAvatar::face, page * faceButtons + _avatar->face % faceButtons);
  });
  _buttonPlay->SetCallback([this] { playVoice(); });
  _buttonOK->SetCallback([this] { OnMakeAvatar(); });
}

void UIAvatarMake::wireChoices() {
  for (const MakeChoice& choice : makeChoices) {
    _forcus.push_back(cmnUIUtility::CreatePrefab(choice.marker, _select_window));
    for (int index = 0; index < choice.count; ++index)
      choice.button(_select_window, index)->add<UICommonButton>()->SetCallback([this, choice, index] {
        // The division finds the page of the present value: with face 11 and eight buttons, button
        // 2 gives 11 / 8 * 8 + 2 = 10. Where all values fit on the buttons, the base is 0.
        choose(choice.field, _avatar->*choice.field / choice.count * choice.count + index);
      });
  }
}

void UIAvatarMake::nameWeapons() {
  for (int index = 0; const std::uint16_t id : UIAvatarItemList::resEquipWeapon) {
    const auto* weapon = gdTable::Instance()->Equip.Item(id);
    // The index moves on even for a weapon that the table lacks, so later names stay beside their
    // own buttons.
    const auto place = _select_window->find(formatText("page6/ic_{0:D2}", index++));
    if (!weapon) continue;
    place->find("name")->get<Label>()->setText(weapon->name);
    place->find("attribute")->get<Sprite>()->setSpriteName(formatText("charatype_{0}", weapon->atk_attr));
  }
}

// ---- coming and going

Task<> UIAvatarMake::UpdateTop2Make(int qel_type) { return _lumoskry->StartAnim(qel_type); }

void UIAvatarMake::UpdateTop2MakeAfter(NewAvatar& avatar) {
  _avatar = &avatar;
  _road_map.Select(0);
  // Should the tabs call back here, the face stays as it is: 11 selects page 1, and 8 + 11 % 8 is
  // 11 again. That needs _avatar to be set already.
  _face_pages.Select(avatar.face / faceButtons);
  UpdateInfo();
  SetSending("");
  _tween->playOnce(MakeSlideIn);
}

Task<> UIAvatarMake::UpdateMake2Top() {
  _tween->playOnce(MakeSlideOut);
  co_await _tween->end(MakeSlideOut);
}

void UIAvatarMake::SetSending(const std::string& name) {
  _avatar_name->setText(name);
  _buttonOK->setEnabled(name.empty());
}

// ---- the steps

void UIAvatarMake::SetPage(int page) {
  // The texts of the six steps have to follow one another, as the page is added to the id of the
  // first.
  _label_step->setText(gdTable::GetString(Text::AVATAR_MAKE_STEP1 + page));
  _buttonLeft->SetActive(page > 0);
  _buttonRight->SetActive(page < stepCount - 1);
}

void UIAvatarMake::choose(std::uint8_t NewAvatar::*field, int value) {
  _avatar->*field = static_cast<std::uint8_t>(value);
  UpdateInfo();
  // A new voice is stored and marked but not reported. For the other fields OnChange has to be
  // set, as calling an empty std::function throws.
  if (field != &NewAvatar::voice) OnChange();
}

void UIAvatarMake::UpdateInfo() {
  for (auto marker = _forcus.begin(); const MakeChoice& choice : makeChoices) {
    // Face 11 is marked on button 11 % 8 = 3, its place on its own page.
    const auto button = choice.button(_select_window, _avatar->*choice.field % choice.count);
    UIAvatarUtility::SetForcus(button, *marker++);
  }
  for (int index = 0; index < faceButtons; ++index) {
    // The same eight buttons serve both pages: for face 11 they show 8 to 15.
    const int face = _avatar->face / faceButtons * faceButtons + index;
    _faceIcons[index]->setSpriteName(formatText("icon_face{0:D2}", face));
    _faceLabels[index]->setText(gdTable::GetString(Text::AVATAR_MAKE_FACE_LABEL_A + face));
  }
}

void UIAvatarMake::playVoice() const {
  using Cue = Table::eID_UnitVoice;
  constexpr int samples[] = {Cue::BattleStart, Cue::GameStart, Cue::CreateAvatar};
  gsSound::PlayAvatarVoice(_avatar->voice, samples[Random::get().below(std::size(samples))]);
}

PART(UIAvatarMake);
