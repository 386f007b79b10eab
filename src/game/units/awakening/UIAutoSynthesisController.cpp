/*
 * Shows each awakening of the last reply on two full-screen panels: first two copies that become
 * one, then the result, which stays until a tap. Play collects the records, covers the screen,
 * fetches what the companions need and runs the panels one after another. Each pair starts and
 * ends with the screen covered, so the next can build up unseen. Tokens hold what must be undone,
 * such as sounds, the back key and the cover, also when the view is left halfway.
 */
#include "game/units/awakening/UIAutoSynthesisController.h"

#include "app/bs.h"
#include "app/bsApplication.h"
#include "data/gdParty.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataUnit.h"
#include "engine/base/Random.h"
#include "entities/gdSkillBlock.h"
#include "game/Screens.h"
#include "game/download/gsDownload.h"
#include "game/powerup/UIEquipmentEffectBase.h"
#include "game/skillblocks/shape/UISkillBlockMesh.h"
#include "game/tutorial/gsTutorial.h"
#include "game/units/awakening/CSynthesisData.h"
#include "tables/ids/eIdTutorial.h"
#include "ui/list/ValueRows.h"
#include "ui/view/bsFadeManager.h"
#include "ui/widgets/UITweenManager.h"

namespace {

// ---- what is heard

Token playSE(int id) {
  // The sound lasts as long as the token: whoever drops it, or is cancelled while holding it,
  // stops the sound.
  return Token([handle = gsSound::PlaySE(id)] { gsSound::StopSE(handle, 0); });
}

// A companion speaks for itself; for a block somebody of the active party does.
void PlayVoice(const CSynthesisData& data) {
  constexpr int cue = Table::eID_UnitVoice::Awake;
  if (data.Mode != SynthesisMode::Skill) {
    gsSound::PlayUnitVoice(data.UnitId, cue, false);
    return;
  }
  const gdParty* party = gdUserData::Party().PartyList.find(gdUserData::Party().ActivePartyId);
  if (!party) return;
  auto units = party->unit_id;
  // The party keeps its order but starts at a random place: of slots 0 to 3, a start at 2 asks 2,
  // 3, 0, 1. Empty slots are passed over, and the first that has a voice ends the search.
  std::ranges::rotate(units, units.begin() + Random::get().below(std::ssize(units)));
  for (const std::uint16_t unit_id : units)
    if (unit_id != 0 && gsSound::PlayUnitVoice(unit_id, cue, false)) return;
  // Reached when no companion in the party could speak; then the party's avatar does.
  if (const gdAvatar* avatar = gdUserData::Avatar().Character.find(party->avatar_no))
    gsSound::PlayAvatarVoice(avatar->avatar_config.voice_set, cue);
}

// ---- the three windows

void showGrowth(Ref<SceneObject> window, const CSynthesisGrowth& growth) {
  using G = CSynthesisGrowth;
  static const ValueRows<G> rows{{"lv/no_red", &G::MaxLv},
                                 {"lv/no_black1", &G::Lv},
                                 {"lv/no_black2", &G::AddLv},
                                 {"awakening/no_red", &G::SynthesisCount},
                                 {"awakening/no_black1", &G::MaxSynthesis},
                                 {"awakening/no_black2", &G::AddSynthesis}};
  rows.Show(window, growth);
}

struct UIAutoSynthesisSkillBlock : UIBase {
  void SetData(const CSynthesisSkillData& data) {
    using D = CSynthesisSkillData;
    // Makes a reader for one count that gives a hyphen for 0, so a block without slots doesn't
    // show "0".
    constexpr auto orHyphen = [](int D::*count) {
      return [count](const D& of) {
        return of.*count ? std::to_string(of.*count) : gdTable::GetString(Text::GRESULT_Hyphen);
      };
    };
    static const ValueRows<D> rows{{"block_name", &D::Name},
                                   {"inchip/no_red", orHyphen(&D::InchipCount)},
                                   {"inchip/no_black1", orHyphen(&D::MaxInchip)},
                                   {"inchip/no_black2", &D::AddInchip}};
    showGrowth(object(), data);
    rows.Show(object(), data);
    // The colour isn't set back anywhere. That works because `showResult` builds a new panel for
    // each record.
    if (data.AddInchip == 0) object()->find("inchip/no_red")->get<Label>()->setColor({1, 1, 1, 1});
    object()->find("slot_release_bg")->setActive(data.AddInchip > 0);
  }
};

struct UIAutoSynthesisUnit : UIBase {
  void SetData(const CSynthesisUnitData& data) {
    using D = CSynthesisUnitData;
    static const ValueRows<D> rows{{"unit_name", &D::Name1},
                                   {"unit_nickname", &D::Name2},
                                   {"special_label", &D::Characteristic},
                                   {"block_name", &D::Learning}};
    showGrowth(object(), data);
    rows.Show(object(), data);
    // The caption and its band go together, so a record without an ability leaves no empty frame.
    for (const char* part : {"special", "pink_obi_01"})
      object()->find(part)->setActive(!data.Characteristic.empty());
    for (const char* part : {"acquisition", "pink_obi_02"})
      object()->find(part)->setActive(!data.Learning.empty());
  }
};

struct UIAutoSynthesisBonus : UIBase {
  void SetData(const CSynthesisBonusData& data) {
    using D = CSynthesisBonusData;
    static const ValueRows<D> rows{
        {"unit_name", &D::Name1}, {"unit_nickname (1)", &D::Name2}, {"Label", &D::Num}};
    rows.Show(object(), data);
    const auto icon = cmnUIUtility::CreatePrefab(Resource::ui_icon_template_01, object()->find("icon_pos"));
    ShowPicture(icon->findInChildren("ic")->get<Picture>(), data.GetIcon);
  }
};

// ---- the two panels

// Two copies become one.
struct UIAutoSynthesisBefore : UIBase {
  enum Anim { Start, Move1, Move2 };

  Add<UITweenManager> tm_{this, ""};
  Add<UICommonButton> next_{this, "btn_next"};
  Get<Picture> icon0_{this, "center/icon/1/icon_template_01/icon/ic"};
  Get<Picture> icon1_{this, "center/icon/2/icon_template_01/icon/ic"};

  void SetData(const CSynthesisData& data) {
    for (const auto& icon : {icon0_, icon1_}) ShowPicture(icon, data.IconResId);
  }

  // A tap ends it.
  Task<> UpdateEffect() {
    const Running steps = run(play());
    // The callback's captured copy is const, so it is copied once more to be cancelled. Cancelling
    // lets the wait below go on.
    next_->SetCallback([steps] { Running(steps).cancel(); });
    co_await steps;
  }

  Task<> play() {
    tm_->InitFromObject(object());
    co_await realSeconds(0.5);
    tm_->playOnce(Start);
    // Kept in the coroutine, so a tap that cancels the steps also cuts the sound.
    const Token sound = playSE(SE::SE_ENEMY_SET_SYS);
    co_await realSeconds(1);
    move(Move1, icon0_);
    co_await realSeconds(0.5);
    move(Move2, icon1_);
    co_await realSeconds(1.3);
  }

  void move(Anim group, Ref<Picture> icon) {
    // The icon is captured by value, as the callback can run after this method has returned.
    tm_->playOnce(group, [icon] { cmnUIUtility::CreatePrefab(Resource::ef_ou0017, icon->object()); });
  }

  void Flash() {
    // Stands apart from the steps, so the flash comes even when a tap has cut them short.
    cmnUIUtility::CreatePrefab(Resource::ef_ou0018, object());
    object()->find("white_out")->setActive(true);
  }
};

// What has come of it.
struct UIAutoSynthesisAfter : UIBase {
  enum Anim { Start, TitleApp, ItemApp, InfoApp, LvUpApp };

  Add<UITweenManager> tm_{this, ""};
  Get<SceneObject> unit_sw_{this, "awakening_unit"};
  Get<SceneObject> skill_sw_{this, "awakening_block"};
  Get<SceneObject> bonus_sw_{this, "bonus"};
  Get<Picture> icon_unit_{this, "icon_unit"};
  Get<SceneObject> skill_icon_sw_{this, "icon_block"};
  Add<UICommonButton> next_{this, "obi_under/btn_next"};
  Get<SceneObject> prompt_{this, "obi_under/prompt"};
  Add<UIAutoSynthesisUnit> unit_info_{this, "awakening_unit/unit_awakening_window/win_waku"};
  Add<UIAutoSynthesisSkillBlock> skill_info_{this, "awakening_block/block_awakening_window/win_waku"};
  Add<UIAutoSynthesisBonus> bonus_info_{this, "bonus/unit_bonus_window/unit_window/win_waku"};
  bool goNext = false;
  Token sound_;

  void OnAwake() override {
    next_->SetCallback([this] {
      // A tap before the prompt stops the sound but doesn't skip ahead, since StartEffect clears
      // the flag when it begins to wait.
      goNext = true;
      sound_.drop();
    });
  }

  // Shows the group for this kind, which it returns.
  Ref<SceneObject> SetData(const CSynthesisData& data) {
    const bool isSkill = data.Mode == SynthesisMode::Skill, isUnit = data.Mode == SynthesisMode::Unit;
    const auto group = isSkill ? skill_sw_ : isUnit ? unit_sw_ : bonus_sw_;
    group->setActive(true);
    skill_icon_sw_->setActive(isSkill);
    icon_unit_->object()->setActive(!isSkill);
    // A block's record has 0 here, but its picture was hidden just above.
    ShowPicture(icon_unit_, data.BigIconResId);
    if (isSkill)
      showBlock(data);
    else if (isUnit)
      unit_info_->SetData(data.Core.Unit);
    else
      bonus_info_->SetData(data.Core.Bonus);
    return group;
  }

  void showBlock(const CSynthesisData& data) {
    skill_info_->SetData(data.Core.Skill);
    const auto shape = UISkillBlockMesh::Create(skill_icon_sw_, 200);
    // The block is read through unchecked. Awakened makes records just for blocks that the player
    // holds, so it is found.
    shape->InitBlock_Large(*gdUserData::SkillBlock().GetSkillBlock(data.SkillBlockId));
    shape->FillSlot({270, 270});
  }

  Task<> StartEffect(CSynthesisData data) {
    const auto group = SetData(data);
    tm_->InitFromObject(object());
    co_await seconds(1);
    tm_->playOnce(Start);
    co_await seconds(1);
    // Runs beside the lines below, so that the effects and the sound fall into the middle of the
    // titles. The wait for `chain` then lets the longer of the two decide.
    const Running chain = run(appear());
    co_await seconds(0.2);
    cmnUIUtility::CreatePrefab(Resource::ef_ou0019, object());
    sound_ = playSE(SE::SE_ITEM_GET);
    co_await seconds(0.8);
    cmnUIUtility::CreatePrefab(Resource::ef_ou0021, group->find("ef"));
    co_await chain;

    PlayVoice(data);
    gsTutorial::CheckToPlaySceneByTutorialInPass(Table::eIdTutorial::eT_SBAwake);
    prompt_->setActive(true);
    // Forgets taps made during the show; without this an early one would close the panel as soon
    // as the prompt appears.
    goNext = false;
    co_await until([this] { return goNext; });
    gsSound::RemoveAllVoiceCueSheet();
  }

  Task<> appear() {
    for (const Anim group : {TitleApp, ItemApp, InfoApp}) {
      tm_->playOnce(group);
      // Each group waits for the one before it. The last, LvUpApp, isn't waited for, so the voice
      // and the prompt may come while it runs.
      co_await tm_->end(group);
    }
    tm_->playOnce(LvUpApp);
  }
};

// ---- what happens

Task<> showCopies(CSynthesisData data) {
  const FullScreen panel(Resource::ui_auto_gousei);
  const auto before = panel.object()->add<UIAutoSynthesisBefore>();
  before->SetData(data);
  // Uncovers the screen once the icons are set. It was covered by Play or by the result before.
  co_await bsFadeManager::Fade(true);
  co_await before->UpdateEffect();
  before->Flash();
  co_await seconds(0.5);
}

Task<> showResult(CSynthesisData data) {
  const FullScreen panel(Resource::ui_auto_synthesis);
  co_await panel.object()->add<UIAutoSynthesisAfter>()->StartEffect(data);
  // Covers the screen while the panel is still there, so its removal isn't seen.
  co_await bsFadeManager::Fade(false);
}

}  // namespace

bool UIAutoSynthesisController::IsAwake() {
  return !gdUserData::SkillBlock().AwakeList.empty() || !gdUserData::Unit().AwakeList.empty();
}

Task<> UIAutoSynthesisController::Play(Options options) {
  // Returns before the first fade, so without an awakening neither of the caller's callbacks is
  // run.
  if (!IsAwake()) co_return;
  std::vector<CSynthesisData> dispData;
  // Blocks come before companions, whatever their order in the reply.
  if (options.withSkillBlocks) dispData = CSynthesisData::Awakened(SynthesisType::SkillBlock);
  gsDownload::Gather gather;
  for (const CSynthesisData& data : CSynthesisData::Awakened(SynthesisType::Unit)) {
    dispData.push_back(data);
    // Gathered for companions alone, as blocks add nothing to the download.
    gsDownload::UtilGatherAddUnit(gather, data.UnitId);
  }

  // An empty handler takes the back key until the show is over.
  const Token noWayBack = bs::App->PushApplicationBack({});
  bool hasEnded = false;
  // If the coroutine is destroyed halfway, this uncovers the screen, which may be dark at that
  // moment. `hasEnded` is declared before it and so is still there when it runs.
  const Token uncovered([&hasEnded] {  // when the view is left in the middle
    if (auto* fade = bsFadeManager::Instance(); fade && !hasEnded) fade->Play(true);
  });
  co_await bsFadeManager::Fade(false);
  // The screen is covered now, so the caller can change what lies behind it.
  if (options.FadeOutAfter) options.FadeOutAfter();
  co_await gsDownload::CheckAndDownload(gather);
  // The token belongs to the loop, so the hidden effects come back after the last record and
  // before FadeInBefore.
  for (const Token hidden = UIEquipmentEffectBase::DisableGameObject();
       const CSynthesisData& data : dispData) {
    co_await seconds(0.5);
    co_await showCopies(data);
    co_await showResult(data);
  }
  if (options.FadeInBefore) options.FadeInBefore();
  // Without `fadeIn` the screen is left covered, and uncovering it falls to the caller.
  if (options.fadeIn) co_await bsFadeManager::Fade(true);
  // Set in both cases, so that the token above doesn't uncover a screen that was left dark on
  // purpose.
  hasEnded = true;
}
