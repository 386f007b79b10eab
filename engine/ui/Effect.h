#pragma once
#include <optional>
#include <vector>

#include "engine/ui/QuadList.h"
#include "engine/ui/Widget.h"

// Particles: textured quads that fly off from its object and end by themselves. They go by game time. Pairs
// are the least and the greatest value, of which each particle gets one by chance.
class Effect : public Widget {
 public:
  using Inert = Effect;
  static const ComponentKind kind;

  Effect();

  bool playOnWake = true;  // from its start, each time it appears
  bool loop = false;
  float delay = 0;         // seconds before it gives off the first
  float duration = 1;      // how long it gives off particles; a loop then begins anew
  int burst = 0;           // particles at the start of each round
  float rate = 20;         // particles a second
  Vec2 life{0.5f, 1};      // seconds
  Vec2 speed{50, 100};     // virtual pixels a second
  Vec2 direction{0, 360};  // degrees, counter-clockwise from the right
  bool evenly = false;     // a burst shares the directions out, instead of leaving them to chance
  Vec2 radius;             // how far out in its direction a particle begins
  Vec2 spread;             // the box about the object in which they begin
  Vec2 pull;               // virtual pixels a second, each second
  float drag = 0;          // brakes them: in 1 / drag seconds they lose two thirds of their speed
  float orbit = 0;         // degrees a second about the object
  float flatten = 1;       // of their ways' height: 0.3 lays a circle on the ground
  bool trails = false;     // they stay behind when the object moves
  Vec2 startTurn;          // degrees
  bool pointing = false;   // the picture's right side begins turned in its direction
  Vec2 spin;               // degrees a second
  Vec2 startSize{16, 16};  // virtual pixels
  Vec2 stretch{1, 1};      // of the picture's width and height
  float pop = 0;           // the share of its life in which a particle springs up from nothing
  float endScale = 1;      // how much of its size it has at its end
  bool swift = false;      // it gets most of the way there at once, like a shock wave
  Color startColor;
  Color endColor{1, 1, 1, 0};  // multiplied with the start colour by and by
  float hold = 0;              // the share of its life before that sets in
  bool glowing = false;        // adds its light to what lies below

  void play();  // from its start
  void stop();  // gives off no more; those in the air end by themselves
  bool playing() const { return emitting_ || !particles_.empty(); }
  float time() const { return time_; }  // since it began to play
  void advance(float seconds);          // also while game time stands still

  const TexturePtr& texture() const { return texture_; }
  void setTexture(TexturePtr texture) { texture_ = std::move(texture); }  // nothing: a soft dot
  void setTexturePath(const std::string& path);

  void update() override;
  void draw(Canvas& canvas, const Affine& place, float alpha) override;
  Rect extent() const override;
  const Texture* mainTexture() const override { return texture_.get(); }
  std::unique_ptr<Component> copy() const override { return std::make_unique<Effect>(*this); }

 protected:
  void enabled() override;

 private:
  struct Particle {
    Vec2 position, velocity;
    float age, life, size, turn, spin;
  };
  void moveParticles(float seconds);
  void giveOff(float seconds);
  void giveBurst();
  void emit(float degrees);
  void leaveBehind();
  float sizeOf(const Particle& one) const;

  TexturePtr texture_;
  std::vector<Particle> particles_;
  QuadList quads_;
  bool emitting_ = false;
  float time_ = 0;
  float owed_ = 0;  // particles, as a fraction
  bool begun_ = false;
  std::optional<Vec2> lastPlace_;  // in the world
  Vec2 way_;                       // back to where the object was a frame ago
};
