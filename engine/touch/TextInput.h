#pragma once
#include <optional>
#include <vector>

#include "engine/base/Event.h"
#include "engine/touch/TextEditor.h"
#include "engine/touch/Touchable.h"
#include "engine/ui/Label.h"

class Mesh;

enum class ReturnKey { NewLine, Submit };
std::span<const std::string_view> namesOf(ReturnKey);

// A text that the player writes. It is edited from a press on it until one elsewhere, with the desktop's
// input method; what that is still composing is shown in place and is no part of the text yet.
class TextInput : public Touchable {
 public:
  using Inert = TextInput;
  static const ComponentKind kind;

  Event<> changed;    // at each change of the text, also by code
  Event<> submitted;  // by the return key, after the text is complete

  const std::string& text() const { return editor_.text(); }
  void setText(std::string_view text);
  int limit() const { return editor_.limit; }
  void setLimit(int utf16Units) { editor_.limit = utf16Units; }  // 0: none
  void setRule(TextRule rule) { editor_.rule = rule; }
  void setReturnKey(ReturnKey key) { editor_.lines = key == ReturnKey::NewLine; }
  void setPassword(bool on);  // shows dots, and gives nothing to the clipboard

  Link<Label> label{"Label"};
  // Shown while there is no text. Without one, what the label says in the layout.
  const std::string& placeholder() const { return placeholder_; }
  void setPlaceholder(std::string text);
  Color placeholderColor{0.6f, 0.6f, 0.6f, 1};

  bool isEditing() const { return now_.editing; }
  void edit();

  void wake() override;
  void selected(bool on) override;
  void pressed(const Press& press) override;
  bool claims(const Press& press) override;
  void dragged(const Press& press) override;
  void typed(const Typing& typing) override;
  std::unique_ptr<Component> copy() const override { return std::make_unique<TextInput>(*this); }

  TextInput() { editor_.lines = true; }

 protected:
  void disabled() override;

 private:
  struct Editing {
    bool editing = false;
    std::string composition;
    int compositionCursor = 0;
    Ref<Mesh> marks;  // cursor, selection, the line below a composition
    bool cursorShown = true;
    Running blinking;
  };

  template <class Change>
  void change(Change change);
  void press(std::string_view key, bool select, bool control);
  void useClipboard(std::string_view key);
  void startEditing();
  void stopEditing();
  void keepComposition();
  void show();
  void showMarks();
  std::vector<Rect> linesBetween(int from, int to);

  // Places in the text and in what the label shows of it.
  int toShown(std::size_t place) const;
  std::size_t fromShown(int byte) const;
  int cursorByte() const;
  std::string hidden(std::string_view text) const;
  std::size_t placeAt(Vec2 screenPoint);
  std::size_t placeBelow(int lines);

  TextEditor editor_;
  std::string placeholder_;
  bool password_ = false;
  std::optional<Color> textColor_;  // nothing: the label hasn't been looked at yet
  Uncopied<Editing> now_;
};
