/*
 * Collects the texts that apply to a stage's campaign and fades them in and out by turns. SetData
 * rebuilds _texts and tells whether it holds anything; OnUpdate then lights one label of _texts at
 * a time and keeps the rest dark.
 */
#include "game/missions/select/UIMissionCondition.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Format.h"
#include "tables/gdTable.h"
#include "tables/ids/ShortNames.h"

UIMissionCondition::UIMissionCondition() {
  _limitContinue.bind(this, "dont_use_continue");
  _limitSpCard.bind(this, "dont_use_spcard");
  _moneyUp.bind(this, "dovin");
  _tresureUp.bind(this, "Treasure");
  _friendlyUp.bind(this, "closeness");
  _expUp.bind(this, "exp");
  _costCut.bind(this, "cost");
}

void UIMissionCondition::OnAwake() {
  for (const auto& label : object()->getAllInChildren<Label>()) label->setAlpha(0);
}

bool UIMissionCondition::SetData(gdOutGameMissionDifficult data) {
  // The old texts are taken out before the campaign is looked up, so without one the early return
  // leaves nothing for OnUpdate to light.
  for (const auto& label : std::exchange(_texts, {})) label->setAlpha(0);
  const auto* campaign = data.Parent().Parent().Campaign();
  if (!campaign) return false;

  if (campaign->continue_ng_flag == 1) _texts.push_back(_limitContinue);
  if (campaign->spcard_ng_flag == 1) _texts.push_back(_limitSpCard);
  const auto bonus = [this](Ref<Label> label, int text, int factor) {
    label->setText(formatText(gdTable::GetString(text), factor));
    // A factor of 1 changes nothing and gets no turn; from 2 on the text is shown.
    if (factor >= 2) _texts.push_back(label);
  };
  bonus(_moneyUp, Text::MISSION_CAMPAIGN_DOVIN, campaign->get_dovin_add);
  bonus(_tresureUp, Text::MISSION_CAMPAIGN_TREASURE, campaign->get_treasure_add);
  bonus(_friendlyUp, Text::MISSION_CAMPAIGN_FRIENDRY, campaign->get_friendly_add);
  bonus(_expUp, Text::MISSION_CAMPAIGN_EXP, campaign->get_exp_add);
  bonus(_costCut, Text::MISSION_CAMPAIGN_COST, campaign->cost_cut);
  return !_texts.empty();
}

void UIMissionCondition::OnUpdate() {
  if (_texts.empty()) return;
  constexpr double turn = 3, fade = 0.5;
  const double time = _timer ? _timer() : ownTime_ += Clock::get().frameTime();
  const double shown = std::fmod(time, turn);
  for (const auto& label : _texts) label->setAlpha(0);
  // Each text has three seconds, with half a second of fading at both ends. At 6.25 seconds the
  // turn is 2, which with two texts is the first again, and 0.25 seconds into it the alpha is 0.5.
  _texts[static_cast<std::size_t>(time / turn) % _texts.size()]->setAlpha(
      static_cast<float>(std::min({shown / fade, (turn - shown) / fade, 1.0})));
}
