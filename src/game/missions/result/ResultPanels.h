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

class UISingleResultInchip : public UISingleResultLV {
 public:
  void Show(const srUnitInfoBase& block);
  const Bindings& GetInitialData() const override;

 private:
  Ref<Label> name_;
};

class UISingleResultPlayerInfo : public UISingleResultLV {
 public:
  Ref<Label> pl_name_, pl_score_;
  const Bindings& GetInitialData() const override;
};

// How close a companion is, in per cent. Its inspirations are shown here, too.
class UISingleResultIntimacy : public UIBase {
 public:
  enum Anim { FullCharge = 3, LevelUp = 5, Hirameki_G1 = 7, Hirameki_G2, Hirameki_G3, Hirameki_GetIcon };

  void Show(const srUnitInfoBase& unit);
  void StartCountUp(std::uint32_t gain, float seconds);
  void SetFinalForm();
  bool IsCountUp() const { return !counter_.IsFinish; }
  bool WasMax() const { return counter_.StartCount < max_ && now_ >= max_; }  // by this count
  void StartIntimacyMax();

  void SetHirameki(int gear);  // it gathers, from 0 to 2
  void EndHirameki(const srUnitInfoBase& unit);

  const Bindings& GetInitialData() const override;
  void OnAwake() override { tm_->InitFromObject(object()); }
  void OnUpdate() override;

 private:
  void show(std::uint64_t points);

  Ref<Label> lv_;
  Ref<Slider> gage_;
  Ref<Picture> gotIcon_;
  Ref<UITweenManager> tm_;
  CCountUp counter_{.IsFinish = true};
  std::uint64_t now_ = 0, max_ = 1;
};

// For children whose numbers begin with 1.
template <class Part, std::size_t N>
void addNumbered(SceneObject& parent, const char* name, std::array<Ref<Part>, N>& parts) {
  for (std::size_t i = 0; i < N; ++i) parts[i] = parent.find(formatText(name, i + 1))->template add<Part>();
}

struct UISingleResultAvatarInfo : UIBase {
  Ref<Picture> avIcon_;
  Ref<Label> avName_;
  Ref<UISingleResultLV> avLv_;
  std::array<Ref<UISingleResultInchip>, 3> inchips_;

  const Bindings& GetInitialData() const override;
  void OnAwake() override;
  void Show(const srUnitInfoBase& avatar);
};

struct UISingleResultCharaInfo : UIBase {
  Ref<Picture> charaIcon_;
  Ref<Label> charaName_;
  Ref<UISingleResultLV> charaLv_;
  Ref<UISingleResultIntimacy> charaIntimacy_;

  const Bindings& GetInitialData() const override;
  void Show(const srUnitInfoBase& unit);
};
