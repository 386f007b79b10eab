/*
 * Joins a TextEditor to a label, the touch router and the desktop's text service. Being selected
 * starts the editing, with marks over the label and a blinking cursor; losing the selection ends
 * it. Edits of the text run through change, which redraws and then tells `changed` if the text
 * differs. Places come in two kinds, bytes of the text and bytes of what the label shows; they
 * differ for a password, and toShown and fromShown lead from one to the other.
 */
#include "engine/touch/TextInput.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/touch/Input.h"
#include "engine/touch/TextService.h"
#include "engine/touch/TouchRouter.h"
#include "engine/ui/Area.h"
#include "engine/ui/Mesh.h"
#include "engine/ui/Painter.h"

std::span<const std::string_view> namesOf(ReturnKey) {
  static constexpr std::string_view names[] = {"new-line", "submit"};
  return names;
}

const ComponentKind TextInput::kind = ComponentKind::of<TextInput>(
    "text-input", nullptr,
    {property("label", &TextInput::label), property("text", &TextInput::setText),
     property("placeholder", &TextInput::setPlaceholder),
     property("placeholder-color", &TextInput::placeholderColor), property("limit", &TextInput::setLimit),
     property("rule", &TextInput::setRule), property("return-key", &TextInput::setReturnKey),
     property("password", &TextInput::setPassword)});

namespace {

constexpr std::string_view dot = "●";

// What marks a text that is edited. It belongs to the one who edits: a copy of the scene has none.
struct Marks : Mesh {
  // Rectangles gather here between two calls of showAdded.
  std::vector<Vertex> corners;
  std::vector<int> order;

  void add(const Rect& area, Color color) {
    // The steps below count from this rectangle's first corner: the second one has corners 4 to 7
    // and the triangles 4 5 6 and 4 6 7.
    const int first = static_cast<int>(corners.size());
    for (const Vec2 corner : {Vec2{area.x, area.y}, Vec2{area.right(), area.y},
                              Vec2{area.right(), area.top()}, Vec2{area.x, area.top()}})
      corners.push_back({corner, {}, color});
    for (const int step : {0, 1, 2, 0, 2, 3}) order.push_back(first + step);
  }
  // Leaves both lists empty for the next round. If nothing was added, the shape becomes empty and
  // old marks vanish.
  void showAdded() { setShape(std::exchange(corners, {}), std::exchange(order, {})); }
  std::unique_ptr<Component> copy() const override { return nullptr; }
};

// The bytes that the first `count` characters take, 4 for two characters of "あbc"; the whole size
// if there are fewer.
std::size_t bytesOfCharacters(std::string_view text, int count) {
  std::string_view rest = text;
  while (count-- > 0 && !rest.empty()) takeCharacter(rest);
  return text.size() - rest.size();
}

}  // namespace

void TextInput::wake() {
  Touchable::wake();
  show();
}

// ---- the text

template <class Change>
void TextInput::change(Change change) {
  // A copy, since the change works on the text itself. Handlers are called last, when the label
  // already shows the new text.
  const std::string before = text();
  change();
  show();
  if (text() != before) changed();
}

void TextInput::setText(std::string_view text) {
  change([&] {
    editor_.setText(text);
    // Outside editing the cursor waits at the end; during it, the cursor stays at its byte if it
    // can.
    if (!now_.editing) editor_.place(editor_.text().size());
  });
}

void TextInput::setPlaceholder(std::string text) {
  placeholder_ = std::move(text);
  show();
}

void TextInput::setPassword(bool on) {
  password_ = on;
  show();
}

// ---- editing

void TextInput::edit() { TouchRouter::get().select(object()); }

void TextInput::selected(bool on) {
  if (on)
    startEditing();
  else
    stopEditing();
}

void TextInput::startEditing() {
  // Being selected again must not make a second set of marks or a second blinking.
  if (now_.editing) return;
  now_.editing = true;
  editor_.place(editor_.text().size());
  if (const Ref<Label> shown = label.from(*this)) {
    // A child of the label, so the rectangles from its caret can be used as they are.
    auto marks = SceneObject::create("text marks", shown->object());
    marks->setLayer(shown->object()->layer());
    now_.marks = marks->add<Marks>();
    now_.marks->setDepth(shown->depth() + 1);
  }
  show();
  // Runs until stopEditing cancels it. Each show turns the cursor on again, so it is seen right
  // after typing.
  now_.blinking = run([this]() -> Task<> {
    while (true) {
      co_await realSeconds(0.5);
      now_.cursorShown = !now_.cursorShown;
      showMarks();
    }
  });
}

void TextInput::stopEditing() {
  if (!now_.editing) return;
  // Must come before keepComposition: its show would otherwise start the text service again and
  // leave out the placeholder.
  now_.editing = false;
  now_.blinking.cancel();
  now_.marks->object()->destroy();
  if (TextService::exists()) TextService::get().stop();
  keepComposition();
}

// What the input method was composing becomes text, as the player sees it written there.
void TextInput::keepComposition() {
  change([&] {
    // Emptied as it is inserted, so show doesn't draw it twice. Even with nothing to keep, change
    // redraws, which stopEditing relies on.
    if (!now_.composition.empty()) editor_.insert(std::exchange(now_.composition, {}));
  });
}

void TextInput::disabled() {
  // Thrown away, not kept: disabling doesn't change the text. Editing ends before the router lets
  // go, so a call of selected(false) from there finds nothing left to do.
  now_.composition.clear();
  stopEditing();
  if (TouchRouter::exists() && TouchRouter::get().selected() == object()) TouchRouter::get().select({});
}

void TextInput::typed(const Typing& typing) {
  if (!now_.editing) return;
  switch (typing.kind) {
    case Typing::Kind::Text:
      // The finished text takes the place of what was being composed.
      now_.composition.clear();
      return change([&] { editor_.insert(typing.text); });
    case Typing::Kind::Composition:
      now_.composition = typing.text;
      now_.compositionCursor = typing.cursor;
      return show();
    case Typing::Kind::Key:
      // While something is being composed, keys are left to the input method.
      if (now_.composition.empty()) press(typing.text, typing.shift, typing.control);
  }
}

void TextInput::press(std::string_view key, bool select, bool control) {
  // With control held no key edits or moves here, not even the arrows.
  if (control) return useClipboard(key);
  if (key == "Backspace") return change([&] { editor_.eraseBack(); });
  if (key == "Delete") return change([&] { editor_.eraseForward(); });
  if (key == "Return" || key == "Keypad Enter") {
    // With line breaks kept, the key is typing like any other. Otherwise it gives up the selection
    // first and then tells `submitted`.
    if (editor_.lines) return change([&] { editor_.insert("\n"); });
    TouchRouter::get().select({});
    return submitted();
  }
  if (key == "Left") editor_.back(select);
  if (key == "Right") editor_.forward(select);
  if (key == "Home") editor_.lineStart(select);
  if (key == "End") editor_.lineEnd(select);
  if (key == "Up") editor_.place(placeBelow(-1), select);
  if (key == "Down") editor_.place(placeBelow(1), select);
  show();
}

void TextInput::useClipboard(std::string_view key) {
  if (key == "A") editor_.selectAll();
  if (!TextService::exists()) return show();
  TextService& service = TextService::get();
  // For a password X doesn't erase either, since the text would be lost without a copy.
  if ((key == "C" || key == "X") && editor_.hasSelection() && !password_) {
    service.setClipboard(editor_.selection());
    if (key == "X") return change([&] { editor_.eraseBack(); });
  }
  // Pasted text goes through insert, so the rule, the limit and the dropping of line breaks hold
  // for it too.
  if (key == "V") return change([&] { editor_.insert(service.clipboard()); });
  show();
}

// ---- fingers

void TextInput::pressed(const Press& press) {
  // Comes first because its show brings the label back to the plain text. A place found in a label
  // that still has a composition would not fit the editor's bytes.
  keepComposition();
  editor_.place(placeAt(press.position));
  show();
}

bool TextInput::claims(const Press& press) {
  constexpr float slack = 6;  // screen pixels
  // Squares are compared: 7 pixels give 49 against 36 and are claimed, 6 are not.
  return now_.editing && (press.position - press.start).lengthSquared() > slack * slack;
}

void TextInput::dragged(const Press& press) {
  // The anchor stays where the press has put it, so the selection reaches from there to the
  // finger.
  editor_.place(placeAt(press.position), true);
  show();
}

std::size_t TextInput::placeAt(Vec2 screenPoint) {
  const Ref<Label> shown = label.from(*this);
  return shown ? fromShown(shown->byteAt(pointIn(*shown->object(), screenPoint))) : 0;
}

std::size_t TextInput::placeBelow(int lines) {
  const Ref<Label> shown = label.from(*this);
  if (!shown) return 0;
  const Rect cursor = shown->caret(toShown(editor_.cursor()));
  // Looks for the letter one caret height away from the middle of the caret. Since y grows
  // upwards, 1 goes down and -1 up.
  return fromShown(shown->byteAt(cursor.center() - Vec2{0, cursor.height * static_cast<float>(lines)}));
}

// ---- looks

int TextInput::toShown(std::size_t place) const {
  // For a password "あb", place 4 is behind two characters, so two dots of 3 bytes each give 6.
  return static_cast<int>(hidden(std::string_view(text()).substr(0, place)).size());
}

std::size_t TextInput::fromShown(int byte) const {
  const auto place = static_cast<std::size_t>(std::max(0, byte));
  // The way back: 6 / 3 is two characters, which take 4 bytes of "あb".
  return password_ ? bytesOfCharacters(text(), static_cast<int>(place / dot.size())) : place;
}

std::string TextInput::hidden(std::string_view text) const {
  if (!password_) return std::string(text);
  std::string dots;
  // One dot for each character, however many bytes it has; takeCharacter shortens the view until
  // nothing is left.
  for (; !text.empty(); takeCharacter(text)) dots += dot;
  return dots;
}

void TextInput::show() {
  const Ref<Label> shown = label.from(*this);
  if (!shown) return;
  // Only the first time, before anything is written to the label: its own colour and text are
  // still those of the layout. Markup goes off so that typed text appears as it is.
  if (!textColor_) {
    textColor_ = shown->color();
    if (placeholder_.empty()) placeholder_ = shown->text();
    shown->setMarkup(false);
  }
  std::string whole = text();
  // Done on the copy only. The editor keeps its selection until the composition becomes text.
  if (!now_.composition.empty())
    whole.replace(editor_.selectionStart(), editor_.selectionEnd() - editor_.selectionStart(),
                  now_.composition);
  // An empty text under editing shows just the cursor, no placeholder.
  const bool empty = whole.empty() && !now_.editing;
  shown->setText(empty ? placeholder_ : hidden(whole));
  shown->setColor(empty ? placeholderColor : *textColor_);
  now_.cursorShown = true;
  showMarks();
  if (!now_.editing || !TextService::exists()) return;
  const Ref<Camera> camera = Painter::get().cameraOf(*object());
  // From the label's coordinates to the world, then through the camera's view. As this happens at
  // each show, the service learns where the cursor has moved.
  const Rect cursor = boundsOf(shown->object()->transform(), shown->caret(cursorByte()));
  if (camera) TextService::get().start(boundsOf(camera->view(), cursor));
}

// A composition stands where the selection began, and its own cursor counts characters: 1 in "かな"
// is 3 bytes further on.
int TextInput::cursorByte() const {
  if (now_.composition.empty()) return toShown(editor_.cursor());
  const std::size_t within = bytesOfCharacters(now_.composition, now_.compositionCursor);
  return toShown(editor_.selectionStart()) +
         static_cast<int>(hidden(now_.composition.substr(0, within)).size());
}

void TextInput::showMarks() {
  const Ref<Label> shown = label.from(*this);
  const Ref<Marks> marks = now_.marks.as<Marks>();
  if (!shown || !marks) return;
  const int start = toShown(editor_.selectionStart());
  if (!now_.composition.empty()) {
    for (Rect part : linesBetween(start, start + static_cast<int>(hidden(now_.composition).size()))) {
      part.height = 2;
      marks->add(part, *textColor_);
    }
  } else {
    for (const Rect& part : linesBetween(start, toShown(editor_.selectionEnd())))
      marks->add(part, {0.2f, 0.5f, 1, 0.4f});
  }
  const Rect cursor = shown->caret(cursorByte());
  // Two wide, with the caret in its middle.
  if (now_.cursorShown) marks->add({cursor.x - 1, cursor.y, 2, cursor.height}, *textColor_);
  marks->showAdded();
}

// The places that a part of the shown text takes, one for each letter.
std::vector<Rect> TextInput::linesBetween(int from, int to) {
  // Needs a label; showMarks has made sure of it.
  const Label& shown = *label.from(*this);
  std::string_view rest = shown.text();
  rest.remove_prefix(std::min(rest.size(), static_cast<std::size_t>(from)));
  std::vector<Rect> places;
  while (from < to && !rest.empty()) {
    const std::size_t before = rest.size();
    takeCharacter(rest);
    // Both carets are asked for in bytes of the shown text, before and after the letter; `from`
    // has to lie between characters.
    Rect place = shown.caret(from);
    from += static_cast<int>(before - rest.size());
    const Rect next = shown.caret(from);
    // Usually the distance to the next caret. When that is on another line, the letter reaches to
    // the right edge of the label.
    place.width = (next.y == place.y ? next.x : shown.localArea().right()) - place.x;
    places.push_back(place);
  }
  return places;
}
