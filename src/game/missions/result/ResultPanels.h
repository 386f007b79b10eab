/*
 * Declares the building blocks of the result's first page: level gauges, a closeness gauge and the
 * panels that combine them for the player, the avatar and the companions. Panels bind their
 * children by path in the constructor, and numbered children are attached in OnAwake. The page
 * then calls Show with the data and starts the counts on the gauges.
 */
#pragma once
#include <array>

#include "engine/base/Format.h"
#include "engine/ui/Picture.h"
#include "ui/widgets/UILevelGauge.h"

struct srUnitInfoBase;

// The parts of the result's first page.

class UISingleResultLV : public UILevelGauge {
 public:
  void Show(const srUnitInfoBase& info);
};

// A skill block's level gauge with a shortened name.
class UISingleResultInchip : public UISingleResultLV {
 public:
  UISingleResultInchip();
  void Show(const srUnitInfoBase& block);

 private:
  Get<Label> name_;
};

// It adds no Show of its own for the name and score; UISingleResultMain writes both labels
// directly.
class UISingleResultPlayerInfo : public UISingleResultLV {
 public:
  UISingleResultPlayerInfo();

  Get<Label> pl_name_, pl_score_;
};

// How close a companion is, in per cent. Its inspirations are shown here, too.
class UISingleResultIntimacy : public UIBase {
 public:
  UISingleResultIntimacy();

  // These are tween group numbers. The three gears must stay consecutive, because SetHirameki adds
  // the gear to Hirameki_G1: gear 2 plays group 9.
  enum Anim { FullCharge = 3, LevelUp = 5, Hirameki_G1 = 7, Hirameki_G2, Hirameki_G3, Hirameki_GetIcon };

  void Show(const srUnitInfoBase& unit);
  void StartCountUp(std::uint32_t gain, float seconds);
  void SetFinalForm();
  bool IsCountUp() const { return !counter_.IsFinish; }
  // With a maximum of 1000, a count from 980 to 1030 gives true; one that starts at 1000 gives
  // false.
  bool WasMax() const { return counter_.StartCount < max_ && now_ >= max_; }  // by this count
  void StartIntimacyMax();

  void SetHirameki(int gear);  // it gathers, from 0 to 2
  void EndHirameki(const srUnitInfoBase& unit);

  void OnAwake() override { tm_->InitFromObject(object()); }
  void OnUpdate() override;

 private:
  void show(std::uint64_t points);

  Get<Label> lv_;
  Get<Slider> gage_;
  Get<Picture> gotIcon_;
  Add<UITweenManager> tm_;
  // Finished from the start, so OnUpdate does nothing and nobody waits for this gauge before
  // StartCountUp.
  CCountUp counter_{.IsFinish = true};
  // A maximum of 1 keeps the division in show() valid until Show sets the real one.
  std::uint64_t now_ = 0, max_ = 1;
};

// For children whose numbers begin with 1.
template <class Part, std::size_t N>
void addNumbered(SceneObject& parent, const char* name, std::array<Ref<Part>, N>& parts) {
  // The child must exist for each number up to N, as the result of find is used at once.
  for (std::size_t i = 0; i < N; ++i) parts[i] = parent.find(formatText(name, i + 1))->template add<Part>();
}

struct UISingleResultAvatarInfo : UIBase {
  UISingleResultAvatarInfo();

  Get<Picture> avIcon_;
  Get<Label> avName_;
  Add<UISingleResultLV> avLv_;
  // Show doesn't touch these; UISingleResultMain fills them from the skill list and hides the
  // rest.
  std::array<Ref<UISingleResultInchip>, 3> inchips_;

  void OnAwake() override;
  void Show(const srUnitInfoBase& avatar);
};

struct UISingleResultCharaInfo : UIBase {
  UISingleResultCharaInfo();

  Get<Picture> charaIcon_;
  Get<Label> charaName_;
  Add<UISingleResultLV> charaLv_;
  Add<UISingleResultIntimacy> charaIntimacy_;

  void Show(const srUnitInfoBase& unit);
};
