#pragma once
#include "engine/scene/ComponentKind.h"

class Panel;

// What panels and widgets have in common: an alpha that also fades all that stands below them. One that is
// switched off neither shows nor fades.
class Fading : public Component {
 public:
  static const ComponentKind kind;

  float alpha() const { return alpha_; }
  virtual void setAlpha(float alpha) { alpha_ = alpha; }
  float finalAlpha() const;                         // with those above it
  std::uint64_t serial() const { return serial_; }  // in the order of first appearance

  void relocated() override;

 protected:
  Fading() = default;
  Fading(const Fading& other) : Component(other), alpha_(other.alpha_) {}  // a copy stands nowhere yet

  void enabled() override;
  void disabled() override;
  virtual void link();  // to what stands above it now
  virtual Panel* asPanel() { return nullptr; }
  Ref<Panel> panelAbove() const { return panel_; }

 private:
  Fading* nearestAbove() const;
  void relinkBelow();

  float alpha_ = 1;
  std::uint64_t serial_ = 0;
  Ref<SceneObject> home_;
  Ref<Fading> above_;
  Ref<Panel> panel_;
};
