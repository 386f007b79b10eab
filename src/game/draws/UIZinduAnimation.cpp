/*
 * Plays the result of a draw: it downloads what the units need, runs up to six layouts one after
 * another, and then hands over to the awakening sequence if one is due. A constant table gives
 * each slot its layout, clip, jingle and way of ending, and the player walks it in order. Keys
 * inside the running clips set off voices and sounds and also tell where the looping slot
 * restarts. Input lock, camera, music and clip objects hang on local tokens, so they are released
 * even when the coroutine ends midway.
 */
#include "game/draws/UIZinduAnimation.h"

#include "data/gdUserDataUnit.h"
#include "engine/base/Log.h"
#include "engine/puppet/Puppet.h"
#include "engine/touch/Input.h"
#include "engine/ui/Camera.h"
#include "game/Screens.h"
#include "game/download/gsDownload.h"
#include "game/units/awakening/UIAutoSynthesisController.h"
#include "tables/ids/eSoundBGMTable.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitResSet.h"
#include "ui/common/cmnUIUtility.h"
#include "ui/view/UICameraHolder.h"

namespace {

using DrawnUnits = std::vector<std::uint16_t>;
using DrawJingle = Table::eSoundBGMTable;

// ---- the slots

constexpr struct DrawSlot {
  enum Kind {
    Plain,    // plays to its end
    Looping,  // until a tap
    Summary,  // a card for each companion
    Reveal    // once for each companion; a tap cuts it short
  };
  std::uint32_t layout;
  const char* clip;
  std::uint8_t bsNetResCommonZindaDirection::*variant;  // of the first four; with 0 they are left out
  // With 0 no jingle is started or stopped, so that of an earlier slot may sound on.
  int jingle;
  Kind kind;
} drawSlots[] = {
    {Resource::ui_zindu_anim_1, "start_{0}", &gdZindaDirection::direction1, DrawJingle::JG011_ZINDU,
     DrawSlot::Plain},
    {Resource::ui_zindu_anim_2, "aura_{0}", &gdZindaDirection::direction2, 0, DrawSlot::Looping},
    {Resource::ui_zindu_anim_3, "main_{0}", &gdZindaDirection::direction3, DrawJingle::JG012_ZINDU,
     DrawSlot::Plain},
    {Resource::ui_zindu_anim_4, "rare_{0}", &gdZindaDirection::direction4, DrawJingle::JG013_ZINDU,
     DrawSlot::Plain},
    {Resource::ui_zindu_anim_5, "result_1_{0}", nullptr, 0, DrawSlot::Summary},
    {Resource::ui_zindu_anim_6, "result_2_{0}", nullptr, DrawJingle::JG014_ZINDU, DrawSlot::Reveal},
};

// A result of 0 makes Play leave the slot out. Without a variant member, ten units give result_1_2
// and a single one result_1_1, while the Reveal slot uses result_2_1 for both.
int variantOf(const DrawSlot& slot, const gdZindaDirection& direction, const DrawnUnits& units) {
  if (slot.variant) return direction.*slot.variant;
  return slot.kind == DrawSlot::Summary && units.size() > 1 ? 2 : 1;
}

int drawnRarity(std::uint16_t unit_id) {
  return column(gdTable::Instance()->Unit.Item(unit_id), &Table::M_UnitRow::rarity);
}

void dealCards(Puppet& root, const DrawnUnits& units) {
  // Places count from 1. The rarity is lowered by one and clamped: 1 and 2 share card_rare1, 4
  // gives card_rare3, and 6 or more gives card_rare5.
  for (int place = 0; const std::uint16_t unit_id : units)
    root.setCell(formatText("card_{0}_sample", ++place), root.cellMap("card"),
                 formatText("card_rare{0}", std::clamp(drawnRarity(unit_id) - 1, 1, 5)));
}

gdResource::Handler loadIllust(std::uint16_t unit_id) {
  const gdTable& tables = *gdTable::Instance();
  const auto* unit = tables.Unit.Item(unit_id);
  const auto* set = unit ? tables.UnitResSet.Item(unit->unit_res_id) : nullptr;
  return cmnUtilities::LoadResource<Texture>(set ? set->illust : 0, false);
}

void dressReveal(SceneObject& slot, Puppet& root, std::uint16_t unit_id, TexturePtr illust) {
  const auto* unit = gdTable::Instance()->Unit.Item(unit_id);
  root.setTexture(1, std::move(illust));
  // The same object is dressed again for the next unit, so the groups that don't match must be
  // hidden each time, not just the right one shown.
  for (int stars = 1; stars <= 10; ++stars)
    root.setHidden(formatText("rare_{0}", stars), stars != drawnRarity(unit_id));
  slot.find("name")->get<Label>()->setText(unit ? std::string(unit->name1) : "");
}

// ---- what plays them

Token useCharacterCamera() {
  const auto stage = UICameraHolder::Camera_ssp();
  const auto camera = stage->get<Camera>();
  std::vector<std::pair<Ref<SceneObject>, bool>> shown;
  for (const auto& object : {stage, stage->find("icon_mask"), stage->find("icon_line")}) {
    shown.emplace_back(object, object->isActive());
    object->setActive(object == stage);
  }
  // Scale and enabled flag are read here, before the lines below change them. The token holds
  // copies, because it runs long after this function has returned.
  Token back([=, scale = stage->scale(), wasOn = camera->isEnabled()] {
    if (!stage) return;
    stage->setScale(scale);
    camera->setEnabled(wasOn);
    for (const auto& [object, was] : shown) object->setActive(was);
  });
  stage->setScale({0.9f, 0.9f});
  camera->setEnabled(true);
  return back;
}

class DrawClips {
 public:
  Task<> Play(gdZindaDirection direction, DrawnUnits units) {
    // Locals are released in reverse order: the clip objects go first, then the music resumes, the
    // camera is put back, and input is unlocked last.
    const Token noInput = UIDialogHolder::lockScreen(), camera = useCharacterCamera();
    gsSound::PauseBGM(true);
    const Token music([] { gsSound::PauseBGM(false); });
    // All are there before the first one plays, so that nothing halts between two.
    std::vector<Ref<SceneObject>> objects;
    // It refers to the vector, so it has to be declared after it: it then runs while the vector
    // still exists.
    const Token gone([&] {
      for (const auto& object : objects) object->destroy();
    });
    // The first unit's picture is awaited together with the layouts; playSlot asks for the later
    // ones a round ahead. front() needs at least one unit, which StartAnim checks.
    std::vector<gdResource::Handler> loads{loadIllust(units.front())};
    for (const DrawSlot& slot : drawSlots)
      loads.push_back(cmnUtilities::LoadResource<const SceneObject>(slot.layout, false));
    co_await until([&] { return std::ranges::all_of(loads, [](auto& load) { return load->IsFinish(); }); });
    // Objects are added in table order, so the index in the loop below stands for the same slot in
    // both lists.
    for (const DrawSlot& slot : drawSlots) {
      const auto place = UICameraHolder::Camera_ssp()->find(UIZinduAnimation::PATH_VIEW);
      objects.emplace_back(cmnUIUtility::CreatePrefab(slot.layout, place))->setActive(false);
    }

    for (std::size_t i = 0; i < objects.size(); ++i) {
      const DrawSlot& slot = drawSlots[i];
      if (const int variant = variantOf(slot, direction, units))
        co_await playSlot(slot, objects[i], formatText(slot.clip, variant), units);
      objects[i]->destroy();
    }
  }

  void StopJingle() const { gsSound::StopJingle(jingle_, 0); }

 private:
  Task<> playSlot(const DrawSlot& slot, Ref<SceneObject> object, std::string clip, const DrawnUnits& units) {
    object->setActive(true);
    const auto root = object ? Puppet::of(object) : nullptr;
    if (!root || root->clipNumber(clip) < 0) co_return;
    const Token keys = root->onKey.subscribe([this](const puppet::KeyData& key) { FunctionUserData(key); });
    if (slot.kind == DrawSlot::Summary) dealCards(*root, units);
    const bool isReveal = slot.kind == DrawSlot::Reveal;
    auto illust = isReveal ? loadIllust(units.front()) : nullptr;
    // Three units give the Reveal slot three rounds on one object, and its jingle starts anew in
    // each; other slots have one round.
    for (std::size_t round = 0; round < (isReveal ? units.size() : 1); ++round) {
      if (isReveal) {
        co_await until([&] { return illust->IsFinish(); });
        dressReveal(*object, *root, units[round], illust->GetAsset<Texture>());
        if (round + 1 < units.size()) illust = loadIllust(units[round + 1]);  // while this one is admired
      }
      root->play(clip);
      if (slot.jingle) {
        StopJingle();
        jingle_ = gsSound::PlayJingle(slot.jingle);
      }
      // The do loop lets a frame pass before it looks at the touch, so that the tap that ended one
      // reveal doesn't end the next as well. In Plain and Summary slots taps are ignored.
      if (slot.kind == DrawSlot::Looping)
        co_await loopUntilTapped(root);
      else
        do co_await nextFrame();
        while (root->playing() && !(isReveal && Input::get().touchBegan()));
    }
  }

  // The beginning of the clip can't be cut short.
  Task<> loopUntilTapped(Ref<Puppet> root) {
    for (bool hasLooped = false;;) {
      co_await nextFrame();
      // If _loopFrame1 is 40, a tap at frame 30 of the first pass is ignored and one at 41 counts.
      // After a restart the flag lets a tap through at frame 40 too.
      hasLooped |= !root->playing();
      if (Input::get().touchBegan() && (hasLooped || root->frame() > _loopFrame1)) co_return;
      if (!root->playing()) root->play(root->clip(), {.start = _loopFrame1});
    }
  }

  void FunctionUserData(const puppet::KeyData& key) {
    static const std::map<std::string, int> voices{
        {"voice01", 618}, {"voice02", 619}, {"voice03", 615}, {"voice04", 616}, {"voice05", 617}};
    constexpr int speaker = 1, se01 = 28;
    if (key.part == "VOICE" && voices.contains(key.text))
      gsSound::PlayUnitVoice(speaker, voices.at(key.text), false);
    else if (key.part == "VOICE")
      Log::warning("voice : " + key.text);
    else if (key.part == "SE" && key.text == "se01")
      gsSound::PlaySE(se01);
    else if (key.part == "SE")
      Log::warning("se : " + key.text);
    else if (key.number && _loopFrame1 == 0)
      _loopFrame1 = *key.number;
  }

  // Set once, by the first key with a number other than 0 whose part is neither VOICE nor SE. It
  // is kept from slot to slot.
  int _loopFrame1 = 0;
  gsSound::Handle jingle_ = 0;
};

}  // namespace

Task<> UIZinduAnimation::StartAnim(gdZindaDirection direction, DrawnUnits units,
                                   std::function<void()> preProcess) {
  gsDownload::Gather gather;
  for (const std::uint16_t unit_id : units) gather.AddUnit(unit_id);
  // The awakenings follow without a gauge on the dark screen between.
  for (const auto& awakened : gdUserData::Unit().AwakeList)
    gsDownload::UtilGatherAddUnit(gather, awakened.unit_id);
  co_await gsDownload::CheckAndDownload(gather);
  if (preProcess) preProcess();

  // Lives outside Play because the jingle's handle is still needed after the clips are gone.
  DrawClips clips;
  if (!units.empty()) co_await clips.Play(direction, units);
  if (!UIAutoSynthesisController::IsAwake()) co_return;
  // No token stops the jingle, so the last one may still sound when the clips end. It is cut off
  // just when an awakening follows.
  clips.StopJingle();
  co_await UIAutoSynthesisController::Play({.withSkillBlocks = false});
}
