// A fighter's values and skills, as far as its owner shows them.
#include "engine/layout/Grid.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/hud/Attributes.h"
#include "game/battle/hud/windows/Windows.h"
#include "tables/rows/M_SkillBlock.h"
#include "ui/list/UITabs.h"

namespace btl {
namespace {

using namespace UIAvatarUtility;

// A range of 1 shows the details to everybody, 2 and 3 only to the fighter's allies, and any other
// value to nobody. An opponent with 2 thus appears with question marks, an ally with 2 in full.
bool showsDetails(const CBattleAvatarInfo& avatar) {
  enum AvatarRange { FullOpen = 1, GuildMember, RivalClose, Close };
  return avatar.open_range == FullOpen ||
         ((avatar.open_range == GuildMember || avatar.open_range == RivalClose) && avatar.isAlly());
}

// Every value that open_range may hide has to pass through here; a label set directly is visible
// to all.
void showDetail(Ref<Label> label, const CBattleAvatarInfo& of, std::string text) {
  label->setText(showsDetails(of) ? std::move(text) : "????");
}

struct CharaStatus_Status : UIComponentBase {
  Get<Label> _hp{this, "left/label_status_num_00"};
  Get<Label> _mop{this, "left/label_status_num_01"};
  Get<Label> _charge{this, "left/label_status_num_02"};
  Get<Label> _power{this, "right/label_status_num_04"};
  Get<Label> _toughness{this, "right/label_status_num_05"};
  Get<Label> _speed{this, "right/label_status_num_06"};
  Get<Label> _technique{this, "right/label_status_num_07"};
  Get<Label> _sense{this, "right/label_status_num_08"};
  Get<Label> _mental{this, "right/label_status_num_09"};

  // Runs at each update, so the page follows the battle. The maximum HP and aura come from the
  // avatar and are shown to everybody; the other values come from the client info and go through
  // showDetail.
  void UpdatePage(const CBattleAvatarInfo& avatar) {
    const SBattleClientInfo& now = InGame::battle()->getClientInfo_cache(1, avatar.avatarID);
    showNumber(_hp, GetAvatarParamHP(avatar.max_hp));
    showNumber(_mop, GetAvatarParamMOP(avatar.max_aura));
    // The first pair is spelled out because it fixes the type of the whole list; the braced ones
    // after it are converted to that type.
    for (const auto& [label, value] : {std::pair{_charge, GetAvatarParamMOP(now.charge_mop)},
                                       {_power, GetAvatarParamPow(now.pow)},
                                       {_toughness, GetAvatarParamTough(now.tou)},
                                       {_speed, GetAvatarParamSpeed(now.spd)},
                                       {_technique, GetAvatarParamTech(now.tec)},
                                       {_sense, GetAvatarParamSense(now.sen)},
                                       {_mental, GetAvatarParamMental(now.men)}})
      showDetail(label, avatar, std::to_string(value));
  }
};

struct SkillRow : UIComponentBase {
  Get<Picture> _tex{this, "skill_icon/icon/ic"};
  Get<Label> _name{this, "label_01"};
  Get<Label> _ruby{this, "label_02"};
  Get<Label> _cost{this, "label_num_01"};
  Get<Label> _turn{this, "label_num_02"};

  // The texts obey open_range, the icon doesn't. A missing block row asks for picture 0.
  void SetData(const CBattleAvatarInfo& avatar, const CSkillInfo& data) {
    const auto* block = gdTable::Instance()->SkillBlock.Item(data.commandID);
    showDetail(_name, avatar, data.name1);
    showDetail(_ruby, avatar, data.name2);
    showDetail(_cost, avatar, std::to_string(data.aura));
    // Two decimals, so a turn of 1.5 reads 1.50.
    showDetail(_turn, avatar, formatText("{0:F2}", data.turn));
    ShowPicture(_tex, block ? block->icon : 0);
  }
};

struct CharaStatus_Skill : UIComponentBase {
  Get<Grid> _grid{this, "Grid"};
  Get<SceneObject> _none{this, "none"};

  // Adds a row for each skill without clearing the grid first, so it is meant to run once per
  // window. Init calls it only while opening.
  void Init(const CBattleAvatarInfo& avatar) {
    const auto& skills = InGame::battle()->getSkillCommandInfo(avatar.avatarID);
    for (int i = 0; const CSkillInfo& skill : skills) {
      const auto row = BattleResource::LoadPrefab(Resource::ui_list_27, true, _grid->object());
      // Each row comes from the same prefab, so if one can't be loaded the next couldn't either.
      // The grid is still arranged with what it has.
      if (!row) break;
      row->setName(formatText("list_skill_{0:D2}", i++));
      // The window's layer was set before these rows existed, so they don't have it yet.
      row->setLayerOfTree(object()->layer());
      row->add<SkillRow>()->SetData(avatar, skill);
    }
    _grid->reposition();
    _none->setActive(skills.empty());
  }
};

class CharaStatus : public BattleWindow {
 public:
  // Fills what stays fixed while the window is open; the values that change are left to OnUpdate.
  void Init(std::int64_t avatarID) {
    _detail_avatarID = avatarID;
    const CBattleAvatarInfo& avatar = InGame::CM->GetAvatar(avatarID);
    const SBattleClientInfo& member = InGame::battle()->getClientInfo_cache(1, avatarID);
    // An id of 0 in the client info means that the fighter is unknown. The window then stays open
    // with the layout's own texts, and only the error is logged.
    if (member.avatar_id) {
      _typeIcon->setSpriteName(AttributeSprites::of(avatar.attackAttribute).command);
      _name->setText(avatar.name);
      showNumber(_level, GetAvatarParamLevel(avatar.level));
      showNumber(_power, GetAvatarParamSenryoku(member.btl_power));
      // The battle power is hidden for an avatar with a resset_id other than 0, although its label
      // has been filled.
      _senryoku->setActive(avatar.avatar_configuration.resset_id == 0);
      _skill->Init(avatar);
      // Called here so that the status page has its values before the first regular update.
      OnUpdate();
    } else {
      Log::error("詳細ダイアログ：不明なアバターID");
    }
    // Outside the branch, so that the tabs work for an unknown fighter too.
    _tabs.Set({{_btnStatus, _status->object()}, {_btnSkill, _skill->object()}});
  }

  void OnUpdate() override {
    // Without a fighter, as before Init when the id is still 0, the page is left as it is.
    if (const CBattleAvatarInfo& avatar = InGame::CM->GetAvatar(_detail_avatarID); avatar.avatarID)
      _status->UpdatePage(avatar);
  }

 private:
  // Goes back to the window that led here, if one was put on the stack; with an empty stack
  // nothing opens.
  void OnClosed() override { InGame::Dialog->PopBeforeDialog(); }

  std::int64_t _detail_avatarID = 0;
  Add<UICommonButton> _btnStatus{this, "main_window/tab/btn_status"};
  Add<UICommonButton> _btnSkill{this, "main_window/tab/btn_skill"};
  Add<CharaStatus_Status> _status{this, "main_window/tab_status"};
  Add<CharaStatus_Skill> _skill{this, "main_window/tab_skill"};
  Get<Sprite> _typeIcon{this, "main_window/icon_type"};
  Get<Label> _name{this, "main_window/label_avater_name"};
  Get<Label> _level{this, "main_window/label_lv/label_num_00"};
  Get<SceneObject> _senryoku{this, "main_window/senryoku"};
  Get<Label> _power{this, "main_window/senryoku/label_num_01"};
  UITabs _tabs;
};

}  // namespace

void BattleDialog::OpenUnitStatusDialog(std::int64_t avatarID) {
  // While one is open a further request is dropped, even for another fighter, and lastAvatarID
  // keeps its value. One that is closing doesn't count.
  if (BattleWindow::IsOpen(statusDialog)) return;
  lastAvatarID = avatarID;
  const auto window =
      BattleWindow::Open<CharaStatus>({.layout = InGame::Variables->avatarDetail, .goesWithTween = false});
  // Empty when Open refused, which IsOpen takes as closed.
  statusDialog = window;
  if (window) window->Init(avatarID);
}

}  // namespace btl
