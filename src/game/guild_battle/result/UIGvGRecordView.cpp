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
  Get<Label> numerator_{this, "score_value"};
  Get<Label> denominator_{this, "goal_value"};
  Get<SceneObject> achieved_{this, "achieve_on"};
  Get<SceneObject> notAchieved_{this, "achieve_off"};

  // Just one of the two marks is shown. Counts arrive already cut to their goal, so a goal that
  // was passed shows as equal, such as 5 of 5, and counts as achieved.
  void SetInfo(std::uint32_t count, std::uint32_t goal) {
    numerator_->setText(std::to_string(count));
    denominator_->setText(std::to_string(goal));
    achieved_->setActive(count >= goal);
    notAchieved_->setActive(count < goal);
  }
};

struct UIGvGRecordScore : UIBase {
  // Must stay the first member: the others are looked up below it, and members are initialized in
  // the order of their declaration.
  Get<SceneObject> scorePanel_{this, "score_view/score_panel"};
  Get<Label> sv_killenemy_{scorePanel_, "score_1/score_value"};
  Get<Label> sv_damage_{scorePanel_, "score_2/score_value"};
  Get<Label> sv_hate_{scorePanel_, "score_3/score_value"};
  Get<Label> sv_recovery_{scorePanel_, "score_4/score_value"};
  Get<Label> sv_support_{scorePanel_, "score_5/score_value"};
  Get<Label> sv_skillhit_{scorePanel_, "score_6/score_value"};
  Get<Label> sv_specialcard_{scorePanel_, "score_7/score_value"};
  Add<UIGvGRecordScoreGoal> goal_command_{scorePanel_, "goal_1"};
  Add<UIGvGRecordScoreGoal> goal_fcommand_{scorePanel_, "goal_2"};
  Add<UIGvGRecordScoreGoal> goal_skill_{scorePanel_, "goal_3"};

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
  Get<Sprite> guildcolor_{this, "guildcolor"};
  Get<SceneObject> selfmarker_{this, "selfmarker"};
  Get<Label> name_{this, "name_value"};
  Get<Label> score_{this, "value"};

  // Takes an award or a rung of the ladder, as both have Ally, My, Name and Score. Whoever isn't
  // an ally gets the colour of the opponents.
  void showFighter(const auto& fighter) {
    guildcolor_->setSpriteName(fighter.Ally ? "bg_guildmarker_00" : "bg_guildmarker_01");
    selfmarker_->setActive(fighter.My);
    name_->setText(fighter.Name);
    score_->setText(std::to_string(fighter.Score));
  }
};

struct UIGvGRecordMvpList : UIGvGRecordRow {
  Get<Label> other_{this, "extra_value"};

  // The common part is filled first and then corrected for an award that nobody holds, so
  // showFighter has to stay the first call.
  void InitGvGRecordMvpList(const GvGRecordMvpInfo& mvp) {
    showFighter(mvp);
    // With nobody to show, Ally is false and the row would carry the opponents' colour, so the
    // colour is hidden.
    guildcolor_->object()->setActive(!mvp.NonePerson);
    if (mvp.NonePerson) score_->setText(gdTable::GetString(Text::GRESULT_Hyphen));
    // The number includes the holder who is named, so it appears from two on.
    other_->object()->setActive(mvp.Etc > 1);
    other_->setText(formatText(gdTable::GetString(Text::GRESULT_Other), mvp.Etc));
  }
};

struct UIGvGRecordLadderList : UIGvGRecordRow {
  Get<Label> rank_{this, "ladder_value"};

  // The label of the score has another path in a rung than in an award. The base has bound its own
  // path by now, and this replaces it.
  UIGvGRecordLadderList() { score_.bind(this, "point_value"); }

  void InitGvGRecordLadderList(const GvGRecordLadderInfo& rung) {
    showFighter(rung);
    rank_->setText(std::to_string(rung.Rank));
  }
};

struct UIGvGRecordMvp : UIListBase {
  UIGvGRecordMvp() { grid.bind(this, "mvp_view/mvp_panel"); }

  void SetDispData(const std::vector<GvGRecordMvpInfo>& awards) {
    // Each award has a form of its own, so each is added as a separate kind of row. Type 1 takes
    // ui_gvg_category_1 and type 6 the resource five further on, so these ids must follow one
    // another. The award is captured as a copy, since the records are gone once OnStart has passed
    // them on.
    for (const GvGRecordMvpInfo& mvp : awards)
      AddRow<UIGvGRecordMvpList>(Resource::ui_gvg_category_1 + mvp.Type - 1, "record_mvp_{0:D3}",
                                 [mvp](auto& row, int) { row.InitGvGRecordMvpList(mvp); });
    // Row and kind have the same number, because the loop above adds one kind for each award in
    // the order of the list.
    KindOf = [](int index) { return index; };
    InitListData(std::ssize(awards));
  }
};

struct UIGvGRecordLadder : UIListBase {
  UIGvGRecordLadder() { grid.bind(this, "ladder_view/ladder_panel"); }

  void SetDispData(const std::vector<GvGRecordLadderInfo>& ladder) {
    // All rungs share one form, so no KindOf is needed. The ladder is copied into the callback
    // because the one passed in is a temporary that doesn't outlive the call.
    AddRow<UIGvGRecordLadderList>(
        Resource::ui_gvg_ladder_base, "record_ladder_{0:D3}",
        [ladder](auto& row, int index) { row.InitGvGRecordLadderList(ladder[index]); });
    InitListData(std::ssize(ladder));
  }
};

struct UIGvGRecordMain : UIBase {
  Add<UICommonButton> btn_score_{this, "tab/btn_score"};
  Add<UICommonButton> btn_mvp_{this, "tab/btn_mvp"};
  Add<UICommonButton> btn_ladder_{this, "tab/btn_ladder"};
  Add<UIGvGRecordScore> score_{this, "score"};
  Add<UIGvGRecordMvp> mvp_{this, "mvp"};
  Add<UIGvGRecordLadder> ladder_{this, "ladder"};
  UITabs tabs_;

  // All three pages are filled once, at the start. After that a tab only has to switch between
  // them, which is why each button is paired with the object of its page and no handler is given.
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
    // Leaves before anything is shown, so a player who comes here without a result sees no empty
    // form.
    if (guild.BtlResult.status == 0) return Holder()->BackViewSoon();  // no result was ever fetched
    // A status can be known without a stored result. The default then gives figures of 0, awards
    // that nobody holds and an empty ladder.
    Show<UIGvGRecordMain>(Resource::ui_gvg_result02)
        ->SetDispData(GvGRecordInfo::Of(guild.BtlResult.btl_result.value_or(bsNetResCommonBtlResult()),
                                        gdUserData::General().PlayerId, guild.GuildId()));
  }
};
PART(UIGvGRecordView);

}  // namespace
