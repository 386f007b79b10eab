/*
 * Turns cameras, panels and widgets into canvas calls. Cameras and panels enter lists that are
 * cleaned and sorted when they are asked for; draw walks the cameras, and drawCamera walks the
 * panels and then the front widgets that were lifted out of them. Each widget is tested for
 * visibility just before it is drawn. An object can also be drawn alone into a texture, which
 * gathers its widgets from the tree and leaves the lists aside.
 */
#include "engine/ui/Painter.h"

#include <algorithm>
#include <tuple>

#include "engine/draw/Canvas.h"
#include "engine/ui/Area.h"
#include "engine/ui/Screen.h"

namespace {

// From this queue on a widget leaves its panel's place in the order and is drawn after all panels.
constexpr int frontQueue = 3010;
// Less than half a step of an 8-bit channel, so nothing would be seen.
constexpr float leastAlpha = 1.f / 512;

void fill(Canvas& canvas, const Rect& area, Color color) {
  const Vertex corners[] = {{{area.x, area.y}, {}, color},
                            {{area.right(), area.y}, {}, color},
                            {{area.right(), area.top()}, {}, color},
                            {{area.x, area.top()}, {}, color}};
  constexpr int order[] = {0, 1, 2, 0, 2, 3};
  canvas.triangles(nullptr, corners, order);
}

// `clip` is in pixels.
void look(Canvas& canvas, const Affine& view, const Rect& clip) {
  // The view is reset first, so that the clip isn't read in the units of a view set earlier.
  canvas.setView({});
  canvas.setClip(clip);
  canvas.setView(view);
}

}  // namespace

Painter::Painter() { panels_.emplace_back(base_); }

// ---- what there is

void Painter::enter(Camera& camera) {
  if (std::find(cameras_.begin(), cameras_.end(), &camera) == cameras_.end()) cameras_.emplace_back(camera);
}

void Painter::enter(Panel& panel) {
  if (panels_.size() == panels_.capacity()) panels();  // before it grows, those that went make room
  panels_.emplace_back(panel);
  panelsSorted_ = false;
}

std::span<const Ref<Camera>> Painter::cameras() {
  // A camera that is switched off leaves the list here and has to enter again to be drawn.
  std::erase_if(cameras_, [](auto& camera) { return !camera || !camera->isActiveAndEnabled(); });
  const auto before = [](auto& a, auto& b) { return a->order < b->order; };
  // `order` is a public field that can change without notice, so it is checked at each call.
  // Cameras of equal order stay as they entered.
  if (!std::is_sorted(cameras_.begin(), cameras_.end(), before))
    std::stable_sort(cameras_.begin(), cameras_.end(), before);
  return cameras_;
}

std::span<const Ref<Panel>> Painter::panels() {
  // Until the next sorting the list may hold references to panels that are gone, so callers test
  // each one.
  if (panelsSorted_) return panels_;
  panelsSorted_ = true;
  // Must come before the sorting, which reads each panel's depth. The base panel stays whatever
  // its state, as it takes the widgets that have no other.
  std::erase_if(panels_,
                [this](auto& panel) { return !panel || (panel != &base_ && !panel->isActiveAndEnabled()); });
  std::sort(panels_.begin(), panels_.end(), [](auto& a, auto& b) {
    return std::pair(a->depth(), a->serial()) < std::pair(b->depth(), b->serial());
  });
  // A panel may have entered twice. Its entries share depth and serial, so they now stand side by
  // side.
  panels_.erase(std::unique(panels_.begin(), panels_.end()), panels_.end());
  return panels_;
}

void Painter::sortFront() {
  if (frontSorted_) return;
  front_.clear();
  for (auto& panel : panels()) {
    if (!panel) continue;
    const auto shown = panel->shown();
    // Relies on each panel listing its widgets below frontQueue first.
    const auto first = std::partition_point(shown.begin(), shown.end(),
                                            [](const Panel::Shown& one) { return one.queue < frontQueue; });
    front_.insert(front_.end(), first, shown.end());
  }
  std::sort(front_.begin(), front_.end(), [](const Panel::Shown& a, const Panel::Shown& b) {
    // b.z and a.z are swapped on purpose: the greater z comes first, and the nearer widget is
    // painted over it. Panel depth plays no part here.
    return std::tie(a.queue, a.depth, b.z, a.serial) < std::tie(b.queue, b.depth, a.z, b.serial);
  });
  frontSorted_ = true;
}

Ref<Camera> Painter::cameraOf(const SceneObject& object) {
  const auto all = cameras();
  // Searches from the back, as the camera drawn last lies on top. A camera with a target doesn't
  // show on the screen and is passed over.
  const auto at = std::find_if(all.rbegin(), all.rend(),
                               [&](auto& camera) { return !camera->target && camera->sees(object.layer()); });
  return at == all.rend() ? Ref<Camera>() : *at;
}

Ref<Panel> Painter::panelOf(const SceneObject& object) {
  // Asks only whether the panel itself is enabled, not whether its object is active, so a hidden
  // widget keeps its panel.
  for (const SceneObject* at = &object; at; at = at->parent().get())
    for (auto& component : at->components())
      if (component->isEnabled())
        if (auto* panel = dynamic_cast<Panel*>(component.get())) return panel;
  return base_;
}

// ---- drawing

void Painter::draw() {
  Canvas& canvas = Canvas::get();
  widgetsDrawn_ = 0;
  const auto all = cameras();
  const auto last =
      std::find_if(all.rbegin(), all.rend(), [](auto& camera) { return camera->blurred && !camera->target; });
  // With three cameras of which the second is blurred, `last` is one step from the back and 3 - 1
  // = 2 cameras are softened. Without a blurred one this is 0.
  const std::size_t blurred = static_cast<std::size_t>(all.rend() - last);  // so many are softened together

  const Rect& area = Screen::get().area();
  std::optional<Color> clear = Color{0, 0, 0, 1};
  for (std::size_t i = 0; i < all.size(); ++i) {
    const Camera& camera = *all[i];
    if (camera.target) {
      drawNow(camera);
    } else if (i < blurred) {
      Texture& picture = blur_.picture(static_cast<int>(area.width), static_cast<int>(area.height));
      auto paint = [&] { drawCamera(camera, {}); };
      // The first camera clears the shared picture to black; the exchange leaves nothing for those
      // after it, which would otherwise wipe out what is there.
      canvas.drawInto(picture, std::exchange(clear, std::nullopt), std::ref(paint));
      // The blurred camera is the last of its group, so the picture is complete now and goes to
      // the screen beneath the remaining cameras.
      if (i + 1 == blurred) blur_.draw(canvas, area);
    } else {
      drawCamera(camera, {area.x, area.y});
    }
  }
}

void Painter::drawNow(const Camera& camera) {
  if (!camera.target) return drawCamera(camera, {Screen::get().area().x, Screen::get().area().y});
  auto paint = [&] { drawCamera(camera, {}); };
  Canvas::get().drawInto(*camera.target, camera.clear, std::ref(paint));
}

void Painter::drawCamera(const Camera& camera, Vec2 origin) {
  Canvas& canvas = Canvas::get();
  // The origin is applied after the camera's own view, as it is a shift in pixels.
  const Affine view = Affine{1, 0, 0, 1, origin.x, origin.y} * camera.view();
  const Rect seen = camera.pixelViewport();
  const Rect pixels{seen.x + origin.x, seen.y + origin.y, seen.width, seen.height};
  look(canvas, {}, pixels);
  // Needs the plain view that look has just set, since the rectangle is in pixels. With a target,
  // drawInto has cleared already.
  if (camera.clear && !camera.target) fill(canvas, pixels, *camera.clear);
  canvas.setView(view);

  Rect clip = pixels;
  const auto clipTo = [&](const Rect& area) {
    // Neighbouring panels with the same clip cost no change of canvas state. `clip` is kept as
    // well because drawWidget tests against it.
    if (area != clip) look(canvas, view, area);
    clip = area;
  };
  for (auto& one : panels()) {
    Panel* panel = one.get();
    if (!panel || (panel->layers() & camera.layers) == 0) continue;
    const std::optional<Rect> window = panel->worldWindow();
    clipTo(window ? overlap(boundsOf(view, *window), pixels) : pixels);
    if (isEmpty(clip)) continue;
    for (const Panel::Shown& shown : panel->shown()) {
      // The rest of this panel's widgets belong to front_; drawing them here would show them
      // twice.
      if (shown.queue >= frontQueue) break;
      if ((shown.layer & camera.layers) != 0)
        if (Widget* widget = shown.widget.get()) drawWidget(canvas, *widget, view, clip);
    }
  }
  // Front widgets are cut by the viewport alone, not by the windows of their panels.
  clipTo(pixels);
  sortFront();
  for (const Panel::Shown& shown : front_)
    if ((shown.layer & camera.layers) != 0)
      if (Widget* widget = shown.widget.get()) drawWidget(canvas, *widget, view, clip);
  canvas.setView({});
  canvas.setClip({});
}

void Painter::drawWidget(Canvas& canvas, Widget& widget, const Affine& view, const Rect& clip) {
  const float alpha = widget.finalAlpha();
  if (alpha < leastAlpha) return;
  const Affine& place = widget.object()->transform();
  if (isEmpty(overlap(boundsOf(view * place, widget.extent()), clip))) return;
  // Counts what passed both tests. draw resets the number, while a camera drawn by drawNow adds to
  // it.
  ++widgetsDrawn_;
  widget.draw(canvas, place, alpha);
}

namespace {

struct Found {
  Widget* widget;
  int panelDepth;
  float alpha;
  std::optional<Rect> window;
};

// What would be shown of an object if it were active.
void collect(const SceneObject& object, Found above, std::vector<Found>& found) {
  // Panels come before widgets, so that a widget beside a panel on the same object is faded and
  // cut by it. `above` is a copy, so nothing leaks to siblings.
  for (auto& component : object.components())
    if (auto* panel = dynamic_cast<Panel*>(component.get()); panel && panel->isEnabled()) {
      above.panelDepth = panel->depth();
      above.alpha *= panel->alpha();
      if (panel->clips()) {
        const Rect own = boundsOf(object.transform(), panel->window());
        above.window = above.window ? overlap(*above.window, own) : own;
      }
    }
  const std::size_t first = found.size();
  for (auto& component : object.components())
    if (auto* widget = dynamic_cast<Widget*>(component.get()); widget && widget->isEnabled())
      found.push_back({widget, above.panelDepth, above.alpha * widget->alpha(), above.window});
  // Children fade with the first widget of their object: under a panel of 0.5 and a widget of 0.5,
  // a child of 0.5 ends at 0.125.
  if (found.size() > first) above.alpha = found[first].alpha;
  for (auto& child : object.children())
    if (child->isActive()) collect(*child, above, found);
}

}  // namespace

void Painter::drawNow(const SceneObject& object, Texture& target, float zoom, Vec2 shift) {
  std::vector<Found> found;
  collect(object, {nullptr, 0, 1, {}}, found);
  std::stable_sort(found.begin(), found.end(), [](const Found& a, const Found& b) {
    const auto place = [](const Found& one) {
      const int queue = one.widget->queue();
      const float near = within(-one.widget->object()->worldZ(), 1e9f);
      // Queues below frontQueue count as 0 at first, so panel depth decides before them: queue
      // 3000 in panel 0 lies under queue 0 in panel 1, and queue 3010 lies over both.
      return std::tuple(queue >= frontQueue ? queue : 0, one.panelDepth, queue, one.widget->depth(), near);
    };
    return place(a) < place(b);
  });
  const Rect all{0, 0, static_cast<float>(target.width()), static_cast<float>(target.height())};
  const Vec2 middle = all.center() + shift;
  // Read from the right: the object's origin goes to zero, is zoomed and then moved to the middle.
  // In a 32 by 32 target with shift {0, 4} it lands on (16, 20).
  const Affine view = Affine{zoom, 0, 0, zoom, middle.x, middle.y} * object.transform().inverse();
  Canvas& canvas = Canvas::get();
  auto paint = [&] {
    for (const Found& one : found) {
      if (one.alpha < leastAlpha) continue;
      look(canvas, view, one.window ? overlap(boundsOf(view, *one.window), all) : all);
      one.widget->draw(canvas, one.widget->object()->transform(), one.alpha);
    }
    canvas.setView({});
    canvas.setClip({});
  };
  canvas.drawInto(target, Color{0, 0, 0, 0}, std::ref(paint));
}

const TexturePtr& Painter::softDot() {
  if (dot_) return dot_;
  constexpr int size = 32;
  Image image{size, size, std::vector<std::uint8_t>(size * size * 4, 255)};
  for (int i = 0; i < size * size; ++i) {
    const float x = static_cast<float>(i % size) - size / 2 + 0.5f;
    // Half a pixel is added to measure from pixel centres, which makes the dot symmetric.
    const float y = static_cast<float>(i / size) - size / 2 + 0.5f;
    // Without the floor of 0 the corners would shine again, as a negative light turns positive
    // when squared: -0.37 would give an alpha of 34. The four middle pixels get 232.
    const float light = std::max(0.f, 1 - std::hypot(x, y) / (size / 2));
    image.pixels[static_cast<std::size_t>(i) * 4 + 3] = static_cast<std::uint8_t>(light * light * 255);
  }
  return dot_ = Texture::from(image);
}
