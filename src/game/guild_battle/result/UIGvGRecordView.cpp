// The records of the guild's latest battle: the player's own figures, the awards and the ladder.
#include "data/gdUserDataGuild.h"
#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "game/guild_battle/result/GvGRecordInfo.h"
#include "ui/list/UIListBase.h"
#include "ui/list/UITabs.h"

namespace {

// ---- what is seen

struct UIGvGRecordScoreGoal : UIBase {
  Ref<Label> numerator_, denominator_;
  Ref<SceneObject> achieved_, notAchieved_;

  const Bindings& GetInitialData() const override {
    using Self = UIGvGRecordScoreGoal;
    static const Bindings all{
        Bind::get("score_value", &Self::numerator_),
        Bind::get("goal_value", &Self::denominator_),
        Bind::get("achieve_on", &Self::achieved_),
        Bind::get("achieve_off", &Self::notAchieved_),
    };
    return all;
  }

  void SetInfo(std::uint32_t count, std::uint32_t goal) {
    numerator_->setText(std::to_string(count));
    denominator_->setText(std::to_string(goal));
    achieved_->setActive(count >= goal);
    notAchieved_->setActive(count < goal);
  }
};

struct UIGvGRecordScore : UIBase {
  Ref<Label> sv_killenemy_, sv_damage_, sv_recovery_, sv_support_, sv_hate_, sv_skillhit_, sv_specialcard_;
  Ref<UIGvGRecordScoreGoal> goal_command_, goal_fcommand_, goal_skill_;

  const Bindings& GetInitialData() const override {
    using Self = UIGvGRecordScore;
    static const Bindings all{
        Bind::below("score_view/score_panel"),
        Bind::get("score_1/score_value", &Self::sv_killenemy_),
        Bind::get("score_2/score_value", &Self::sv_damage_),
        Bind::get("score_3/score_value", &Self::sv_hate_),
        Bind::get("score_4/score_value", &Self::sv_recovery_),
        Bind::get("score_5/score_value", &Self::sv_support_),
        Bind::get("score_6/score_value", &Self::sv_skillhit_),
        Bind::get("score_7/score_value", &Self::sv_specialcard_),
        Bind::add("goal_1", &Self::goal_command_),
        Bind::add("goal_2", &Self::goal_fcommand_),
        Bind::add("goal_3", &Self::goal_skill_),
    };
    return all;
  }

  void SetDispData(const GvGRecordScoreInfo& score) {
    sv_killenemy_->setText(std::to_string(score.EnemyKilled));
    sv_damage_->setText(std::to_string(score.Damage));
    sv_hate_->setText(std::to_string(score.Hate));
    sv_recovery_->setText(std::to_string(score.Recovery));
    sv_support_->setText(std::to_string(score.Support));
    sv_skillhit_->setText(std::to_string(score.SkillHit));
    sv_specialcard_->setText(std::to_string(score.SpecialCardPoint));
    goal_command_->SetInfo(score.CommandCount, score.CommandTarget);
    goal_fcommand_->SetInfo(score.FrontCommandCount, score.FrontCommandTarget);
    goal_skill_->SetInfo(score.SkillCount, score.SkillTarget);
  }
};

// A fighter, in the colour of their side. The marker of the player's own row pulses by itself.
struct UIGvGRecordRow : UIBase {
  Ref<Sprite> guildcolor_;
  Ref<SceneObject> selfmarker_;
  Ref<Label> name_, score_;

  static Bindings withScoreIn(const std::string& label) {
    using Self = UIGvGRecordRow;
    return {Bind::get("guildcolor", &Self::guildcolor_), Bind::get("selfmarker", &Self::selfmarker_),
            Bind::get("name_value", &Self::name_), Bind::get(label, &Self::score_)};
  }

  void showFighter(const auto& fighter) {
    guildcolor_->setSpriteName(fighter.Ally ? "bg_guildmarker_00" : "bg_guildmarker_01");
    selfmarker_->setActive(fighter.My);
    name_->setText(fighter.Name);
    score_->setText(std::to_string(fighter.Score));
  }
};

struct UIGvGRecordMvpList : UIGvGRecordRow {
  Ref<Label> other_;

  const Bindings& GetInitialData() const override {
    static const Bindings all{Bind::below("", withScoreIn("value")),
                              Bind::get("extra_value", &UIGvGRecordMvpList::other_)};
    return all;
  }

  void InitGvGRecordMvpList(const GvGRecordMvpInfo& mvp) {
    showFighter(mvp);
    guildcolor_->object()->setActive(!mvp.NonePerson);
    if (mvp.NonePerson) score_->setText(gdTable::GetString(Text::GRESULT_Hyphen));
    other_->object()->setActive(mvp.Etc > 1);
    other_->setText(formatText(gdTable::GetString(Text::GRESULT_Other), mvp.Etc));
  }
};

struct UIGvGRecordLadderList : UIGvGRecordRow {
  Ref<Label> rank_;

  const Bindings& GetInitialData() const override {
    static const Bindings all{Bind::below("", withScoreIn("point_value")),
                              Bind::get("ladder_value", &UIGvGRecordLadderList::rank_)};
    return all;
  }

  void InitGvGRecordLadderList(const GvGRecordLadderInfo& rung) {
    showFighter(rung);
    rank_->setText(std::to_string(rung.Rank));
  }
};

struct UIGvGRecordMvp : UIListBase {
  const Bindings& GetInitialData() const override {
    static const Bindings all{Bind::get("mvp_view/mvp_panel", &UIGvGRecordMvp::grid)};
    return all;
  }

  void SetDispData(const std::vector<GvGRecordMvpInfo>& awards) {
    for (const GvGRecordMvpInfo& mvp : awards)
      AddRow<UIGvGRecordMvpList>(Resource::ui_gvg_category_1 + mvp.Type - 1, "record_mvp_{0:D3}",
                                 [mvp](auto& row, int) { row.InitGvGRecordMvpList(mvp); });
    KindOf = [](int index) { return index; };
    InitListData(std::ssize(awards));
  }
};

struct UIGvGRecordLadder : UIListBase {
  const Bindings& GetInitialData() const override {
    static const Bindings all{Bind::get("ladder_view/ladder_panel", &UIGvGRecordLadder::grid)};
    return all;
  }

  void SetDispData(const std::vector<GvGRecordLadderInfo>& ladder) {
    AddRow<UIGvGRecordLadderList>(
        Resource::ui_gvg_ladder_base, "record_ladder_{0:D3}",
        [ladder](auto& row, int index) { row.InitGvGRecordLadderList(ladder[index]); });
    InitListData(std::ssize(ladder));
  }
};

struct UIGvGRecordMain : UIBase {
  Ref<UICommonButton> btn_score_, btn_mvp_, btn_ladder_;
  Ref<UIGvGRecordScore> score_;
  Ref<UIGvGRecordMvp> mvp_;
  Ref<UIGvGRecordLadder> ladder_;
  UITabs tabs_;

  const Bindings& GetInitialData() const override {
    using Self = UIGvGRecordMain;
    static const Bindings all{
        Bind::add("tab/btn_score", &Self::btn_score_),
        Bind::add("tab/btn_mvp", &Self::btn_mvp_),
        Bind::add("tab/btn_ladder", &Self::btn_ladder_),
        Bind::add("score", &Self::score_),
        Bind::add("mvp", &Self::mvp_),
        Bind::add("ladder", &Self::ladder_),
    };
    return all;
  }

  void SetDispData(const GvGRecordInfo& records) {
    score_->SetDispData(records.Score);
    mvp_->SetDispData(records.Mvp);
    ladder_->SetDispData(records.Ladder);
    tabs_.Set({{btn_score_, score_->object()}, {btn_mvp_, mvp_->object()}, {btn_ladder_, ladder_->object()}});
  }
};
PART(UIGvGRecordMain);

// ---- what happens

class UIGvGRecordView : public UIView {
  void OnStart() override {
    const gdUserDataGuild& guild = gdUserData::Guild();
    if (guild.BtlResult.status == 0) return Holder()->BackViewSoon();  // no result was ever fetched
    Show<UIGvGRecordMain>(Resource::ui_gvg_result02)
        ->SetDispData(GvGRecordInfo::Of(guild.BtlResult.btl_result.value_or(bsNetResCommonBtlResult()),
                                        gdUserData::General().PlayerId, guild.GuildId()));
  }
};
PART(UIGvGRecordView);

}  // namespace
