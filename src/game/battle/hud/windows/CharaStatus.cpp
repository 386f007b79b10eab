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

bool showsDetails(const CBattleAvatarInfo& avatar) {
  enum AvatarRange { FullOpen = 1, GuildMember, RivalClose, Close };
  return avatar.open_range == FullOpen ||
         ((avatar.open_range == GuildMember || avatar.open_range == RivalClose) && avatar.isAlly());
}

void showDetail(Ref<Label> label, const CBattleAvatarInfo& of, std::string text) {
  label->setText(showsDetails(of) ? std::move(text) : "????");
}

struct CharaStatus_Status : UIComponentBase {
  Ref<Label> _hp, _mop, _charge, _power, _toughness, _speed, _technique, _sense, _mental;

  const Bindings& GetInitialData() const override {
    using Self = CharaStatus_Status;
    static const Bindings all{
        Bind::get("left/label_status_num_00", &Self::_hp),
        Bind::get("left/label_status_num_01", &Self::_mop),
        Bind::get("left/label_status_num_02", &Self::_charge),
        Bind::get("right/label_status_num_04", &Self::_power),
        Bind::get("right/label_status_num_05", &Self::_toughness),
        Bind::get("right/label_status_num_06", &Self::_speed),
        Bind::get("right/label_status_num_07", &Self::_technique),
        Bind::get("right/label_status_num_08", &Self::_sense),
        Bind::get("right/label_status_num_09", &Self::_mental),
    };
    return all;
  }

  void UpdatePage(const CBattleAvatarInfo& avatar) {
    const SBattleClientInfo& now = InGame::battle()->getClientInfo_cache(1, avatar.avatarID);
    showNumber(_hp, GetAvatarParamHP(avatar.max_hp));
    showNumber(_mop, GetAvatarParamMOP(avatar.max_aura));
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
  Ref<Picture> _tex;
  Ref<Label> _name, _ruby, _cost, _turn;

  const Bindings& GetInitialData() const override {
    using Self = SkillRow;
    static const Bindings all{
        Bind::get("skill_icon/icon/ic", &Self::_tex), Bind::get("label_01", &Self::_name),
        Bind::get("label_02", &Self::_ruby),          Bind::get("label_num_01", &Self::_cost),
        Bind::get("label_num_02", &Self::_turn),
    };
    return all;
  }

  void SetData(const CBattleAvatarInfo& avatar, const CSkillInfo& data) {
    const auto* block = gdTable::Instance()->SkillBlock.Item(data.commandID);
    showDetail(_name, avatar, data.name1);
    showDetail(_ruby, avatar, data.name2);
    showDetail(_cost, avatar, std::to_string(data.aura));
    showDetail(_turn, avatar, formatText("{0:F2}", data.turn));
    ShowPicture(_tex, block ? block->icon : 0);
  }
};

struct CharaStatus_Skill : UIComponentBase {
  Ref<Grid> _grid;
  Ref<SceneObject> _none;

  const Bindings& GetInitialData() const override {
    static const Bindings all{Bind::get("Grid", &CharaStatus_Skill::_grid),
                              Bind::get("none", &CharaStatus_Skill::_none)};
    return all;
  }

  void Init(const CBattleAvatarInfo& avatar) {
    const auto& skills = InGame::battle()->getSkillCommandInfo(avatar.avatarID);
    for (int i = 0; const CSkillInfo& skill : skills) {
      const auto row = BattleResource::LoadPrefab(Resource::ui_list_27, true, _grid->object());
      if (!row) break;
      row->setName(formatText("list_skill_{0:D2}", i++));
      row->setLayerOfTree(object()->layer());
      row->add<SkillRow>()->SetData(avatar, skill);
    }
    _grid->reposition();
    _none->setActive(skills.empty());
  }
};

class CharaStatus : public BattleWindow {
 public:
  void Init(std::int64_t avatarID) {
    _detail_avatarID = avatarID;
    const CBattleAvatarInfo& avatar = InGame::CM->GetAvatar(avatarID);
    const SBattleClientInfo& member = InGame::battle()->getClientInfo_cache(1, avatarID);
    if (member.avatar_id) {
      _typeIcon->setSpriteName(AttributeSprites::of(avatar.attackAttribute).command);
      _name->setText(avatar.name);
      showNumber(_level, GetAvatarParamLevel(avatar.level));
      showNumber(_power, GetAvatarParamSenryoku(member.btl_power));
      _senryoku->setActive(avatar.avatar_configuration.resset_id == 0);
      _skill->Init(avatar);
      OnUpdate();
    } else {
      Log::error("詳細ダイアログ：不明なアバターID");
    }
    _tabs.Set({{_btnStatus, _status->object()}, {_btnSkill, _skill->object()}});
  }

  const Bindings& GetInitialData() const override {
    using Self = CharaStatus;
    static const Bindings all{
        Bind::below("main_window"),
        Bind::add("tab/btn_status", &Self::_btnStatus),
        Bind::add("tab/btn_skill", &Self::_btnSkill),
        Bind::add("tab_status", &Self::_status),
        Bind::add("tab_skill", &Self::_skill),
        Bind::get("icon_type", &Self::_typeIcon),
        Bind::get("label_avater_name", &Self::_name),
        Bind::get("label_lv/label_num_00", &Self::_level),
        Bind::get("senryoku", &Self::_senryoku),
        Bind::get("senryoku/label_num_01", &Self::_power),
    };
    return all;
  }

  void OnUpdate() override {
    if (const CBattleAvatarInfo& avatar = InGame::CM->GetAvatar(_detail_avatarID); avatar.avatarID)
      _status->UpdatePage(avatar);
  }

 private:
  void OnClosed() override { InGame::Dialog->PopBeforeDialog(); }

  std::int64_t _detail_avatarID = 0;
  Ref<UICommonButton> _btnStatus, _btnSkill;
  Ref<CharaStatus_Status> _status;
  Ref<CharaStatus_Skill> _skill;
  Ref<Sprite> _typeIcon;
  Ref<Label> _name, _level, _power;
  Ref<SceneObject> _senryoku;
  UITabs _tabs;
};

}  // namespace

void BattleDialog::OpenUnitStatusDialog(std::int64_t avatarID) {
  if (BattleWindow::IsOpen(statusDialog)) return;
  lastAvatarID = avatarID;
  const auto window =
      BattleWindow::Open<CharaStatus>({.layout = InGame::Variables->avatarDetail, .goesWithTween = false});
  statusDialog = window;
  if (window) window->Init(avatarID);
}

}  // namespace btl
