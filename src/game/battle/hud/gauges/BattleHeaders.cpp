/*
 * Fills the headers of a battle from the team and turn data of InGame::battle(). The turn display
 * and the guild header read it again at every update, the mission header when Reflesh is called,
 * and the arena header once in Init2. The guild header has to be given its team through Init
 * before it shows any strength.
 */
#include "game/battle/hud/gauges/BattleHeaders.h"

#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/hud/windows/BattleDialog.h"

namespace btl {

UITurn::UITurn() {
  turnLabel1_100.bind(this, "turn_mover_1/value_1_100");
  turnLabel1_010.bind(this, "turn_mover_1/value_1_10");
  turnLabel1_001.bind(this, "turn_mover_1/value_1_1");
  turnLabel2_010.bind(this, "turn_mover_2/value_2_10");
  turnLabel2_001.bind(this, "turn_mover_2/value_2_1");
  sprite.bind(this, "turn_gage");
  turn_infinity.bind(this, "turn_infinity");
}

void UITurn::OnUpdate() {
  const int limit = InGame::battle()->getMaxTurn();
  const float time = InGame::Game->GetUntilNextTurnSecond();
  // In the arena a flag tells that the clock runs. Elsewhere the first turn has begun once there
  // is time on it, and later turns count as begun even at zero seconds.
  const bool hasBegun = BattleData::IsPvP() ? BattleData::fStartTimer : time > 0 || BattleData::Turn > 0;
  sprite->fillAmount = hasBegun ? time / InGame::TURNSECOND : 0;
  // The running turn is not counted: with a limit of 10, turn 0 leaves 9 and turn 9 leaves 0.
  // Before the start the full 10 is shown, and past the limit it stays at 0.
  const int left = hasBegun ? std::max(limit - BattleData::Turn - 1, 0) : limit;
  // A limit of zero or less means that there is none.
  ShowTurns(limit > 0 ? std::optional(left) : std::nullopt);
}

void UITurn::ShowTurns(std::optional<int> turns) {
  turn_infinity->setActive(!turns);
  const int left = turns.value_or(0);
  // Two digits have labels of their own, and one digit uses the middle label of the three: 105
  // shows as 1, 0, 5 in the first set, 42 as 4, 2 in the second, and 7 alone in the middle of the
  // first.
  const int digits = !turns ? 0 : left > 99 ? 3 : left > 9 ? 2 : 1;
  const auto show = [](Ref<Label> label, bool isUsed, int digit) {
    // Every label is written each time. One that isn't used gets -1, below the least number shown,
    // and so keeps no old digit.
    showNumberFrom(label, isUsed ? digit : -1, 0);
  };
  show(turnLabel1_100, digits == 3, left / 100);
  show(turnLabel1_010, digits % 2 == 1, digits == 3 ? left / 10 % 10 : left);
  show(turnLabel1_001, digits == 3, left % 10);
  show(turnLabel2_010, digits == 2, left / 10);
  show(turnLabel2_001, digits == 2, left % 10);
}

UISingleHeader::UISingleHeader() {
  area.bind(this, "area");
  wave_1.bind(this, "wave_1");
  wave_2.bind(this, "wave_2");
  wave_3.bind(this, "wave_3");
  last.bind(this, "last");
}

void UISingleHeader::Reflesh() {
  const CBattleTeamInfo info = InGame::battle()->getTeamInfo(BattleData::UserTeamID);
  // The wave counts from zero: of three waves, number 2 is the last, and then one label replaces
  // the three with numbers.
  const bool isLast = info.battle + 1 == info.battle_max;
  area->setText(info.stageName);
  showNumber(wave_1, info.battle + 1);
  showNumber(wave_2, info.battle_max);
  for (const auto& label : {wave_1, wave_2, wave_3}) label->object()->setActive(!isLast);
  last->object()->setActive(isLast);
}

void UIPvPHeader::Init2() {
  for (const auto& [side, team] : {std::pair("player_left", BattleData::LeftTeamID()),
                                   std::pair("player_right", BattleData::RightTeamID)}) {
    const CBattleTeamInfo info = InGame::battle()->getTeamInfo(team);
    object()->find(side)->find("label/name")->get<Label>()->setText(info.name);
    showFace(object()->find(side)->find("face_trim/face")->get<Picture>(), info.avatar_id_for_icon);
  }
}

UIGuildHeader::UIGuildHeader() {
  sliderHP.bind(this, "gage_senryoku");
  lost.bind(this, "gage_lost");
  valueLabel.bind(this, "label/value_senryoku");
  nameLabel.bind(this, "label/guildname");
  faceTex.bind(this, "info/btn_info/base/face_trim/face");
  btnEx.bind(this, "info/btn_info");
}

void UIGuildHeader::Init(ETeamID team) {
  teamID = team;
  const CBattleTeamInfo info = InGame::battle()->getTeamInfo(team);
  nameLabel->setText(info.name);
  // A guild without members keeps the picture it has. With no icon chosen, an ID of 0, the first
  // member's face stands in.
  if (!info.guildMembersInfo.empty())
    showFace(faceTex,
             info.avatar_id_for_icon ? info.avatar_id_for_icon : info.guildMembersInfo.front().avatar_id);
  lost->fillAmount = 0;
  btnEx->SetCallback([this] {
    InGame::Dialog->ClearBeforeDialog();
    InGame::Dialog->OpenTeamInfoDialog(teamID);
  });
}

void UIGuildHeader::OnUpdate() {
  btnEx->setEnabled(InGame::UI->IsNormalState());
  // Until Init has named a team there is no strength to ask for, though the button already follows
  // the HUD's state.
  if (teamID == ETeamID::eUnknown) return;
  const CBattleTeamInfo info = InGame::battle()->getTeamInfo(teamID);
  showTrailingBar(sliderHP, lost, shareOf(info.fightingStrength, info.fightingStrengthMax), {.step = 0.02f});
  showNumber(valueLabel, info.fightingStrength);
}

}  // namespace btl
