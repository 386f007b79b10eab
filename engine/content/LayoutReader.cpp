/*
 * Turns layout files into trees of template objects. A file's text is parsed into a File, and a
 * Reading then walks its elements, making objects, attaching components, reading in other layouts
 * or changing objects that stand already. The text of an attribute is normally filled with values
 * first, then offered to the object and after that to the component; judge logs what neither could
 * take. The looks file is opened in the constructor, because readings fall back on its constants
 * and looks. Mistakes are logged and the walk goes on, so order matters: later elements see what
 * earlier ones made.
 */
#include "engine/content/LayoutReader.h"

#include <cstring>
#include <pugixml.hpp>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Widget.h"

namespace {

std::string inQuotes(std::string_view text) { return "\"" + std::string(text) + "\""; }

// Whether the attribute is one that every object has; nothing when its value can't be read.
std::optional<bool> setOnObject(SceneObject& object, std::string_view name, std::string_view text) {
  // The first argument fixes the type to parse as well as the starting value. The setter runs only
  // after a successful parse, so unreadable text leaves the object as it was.
  const auto read = [&](auto value, auto set) -> std::optional<bool> {
    if (!parseValue(text, value)) return {};
    set(value);
    return true;
  };
  if (name == "at") return read(Vec3{}, [&](Vec3 at) { object.setPosition(at); });
  if (name == "scale") return read(Vec2{}, [&](Vec2 scale) { object.setScale(scale); });
  if (name == "turn") return read(0.f, [&](float turn) { object.setTurn(turn); });
  if (name == "active") return read(true, [&](bool on) { object.setActive(on); });
  if (name == "layer") return read(text, [&](auto layer) { object.setLayer(World::get().layer(layer)); });
  // False means that the name isn't one of the object's, which lets the caller try a component
  // next. An empty result would stop that.
  return false;
}

// Goes from the kind itself to its bases, so a property of the derived kind hides one of the same
// name further down.
const Property* findProperty(const ComponentKind* kind, std::string_view name) {
  for (; kind; kind = kind->base)
    for (auto& property : kind->properties)
      if (property.name == name) return &property;
  return nullptr;
}

// Of the widget around an object, in the same panel.
int depthAround(const SceneObject& object) {
  // Starts at the parent, so the object's own widget doesn't count. The walk ends at an object
  // with a Panel before its widget is looked at, so depths below a panel start from 0 again.
  for (auto at = object.parent(); at && !at->get<Panel>(); at = at->parent())
    if (const auto widget = at->get<Widget>()) return widget->depth();
  return 0;
}

// Answers in three ways: true when set, false when the component has no such attribute, empty when
// the value can't be read or is out of range.
std::optional<bool> setOnComponent(Component& component, const ComponentKind& kind, std::string_view name,
                                   std::string_view text) {
  bool enabled = true;
  int depth = 0;
  if (auto* widget = dynamic_cast<Widget*>(&component); widget && name == "depth") {
    // With a million as the most that one level can add, it would take more than two thousand
    // nested widgets to overflow the int sum.
    if (!parseValue(text, depth) || depth < -1'000'000 || depth > 1'000'000) return {};
    // Needs a component that is attached already, since the sum depends on its place in the tree:
    // -2 inside a widget of depth 5 gives 3.
    widget->setDepth(depthAround(*component.object()) + depth);
    return true;
  }
  if (name == "enabled") {
    if (!parseValue(text, enabled)) return {};
    component.setEnabled(enabled);
    return true;
  }
  const Property* property = findProperty(&kind, name);
  if (!property) return false;
  if (!property->set(component, text)) return {};
  return true;
}

// These steer how an element is read and are handled elsewhere. Without this test they would be
// offered to the object or component and logged as unknown.
bool ofTheElement(std::string_view attribute) {
  return attribute == "name" || attribute == "repeat" || attribute == "step" || attribute == "look";
}

struct Range {
  int first, last;
};
// A lone number is a count from 0, so "5" gives 0 to 4, while "1-5" gives 1 to 5 with both ends.
// "0" gives 0 to -1, for which the loop in readElement makes nothing.
std::optional<Range> parseRange(std::string_view text) {
  const std::size_t dash = text.find('-');
  const auto last = parseNumber<int>(text.substr(dash == text.npos ? 0 : dash + 1));
  const auto first = dash == text.npos ? 0 : parseNumber<int>(text.substr(0, dash));
  if (!first || !last) return {};
  // Keeps one element to 10,000 copies at most, the case of "0-9999".
  if (*last > 9999) return {};
  return Range{*first, dash == text.npos ? *last - 1 : *last};
}

}  // namespace

// The text is kept beside the parsed tree because offsets of nodes count from its start, and
// report turns them into lines.
struct LayoutReader::File {
  std::string path, text;
  pugi::xml_document xml;

  pugi::xml_node root() const { return xml.document_element(); }
  void report(std::ptrdiff_t offset, const std::string& problem) const {
    const auto line = 1 + std::count(text.begin(), text.begin() + offset, '\n');
    Log::error(path + ".xml:" + printNumber(line) + ": " + problem);
  }
};

// One file being read, with the values that it was given.
struct LayoutReader::Reading {
  LayoutReader& reader;
  const File& file;
  // Begins with the defaults of the file, which the using element may replace. A repeat sets "n"
  // in it for each copy.
  Values values;
  const Reading* user;  // whose file uses this one

  void report(pugi::xml_node node, const std::string& problem) const {
    file.report(node.offset_debug(), problem);
  }

  // "{name}" becomes the value of that name; "{nn}" is the number of a repeated element with two digits.
  // Numbers in braces are for formatText.
  std::string fill(pugi::xml_node node, std::string_view text) const {
    std::string filled;
    for (;;) {
      // When there is no opening brace, the search for the closing one starts at npos and fails
      // too, so one test covers both.
      const std::size_t open = text.find('{'), close = text.find('}', open);
      if (close == text.npos) return filled.append(text);
      const std::string_view name = text.substr(open + 1, close - open - 1);
      filled.append(text.substr(0, open));
      if (auto value = valueOf(name)) {
        // A value goes in as it is and isn't searched for braces again, so a value can't lead to
        // endless filling.
        filled += *value;
      } else {
        // An unknown name stays with its braces. It is logged only if it starts with a letter, so
        // "{0}" gets through to formatText unremarked.
        filled.append(text.substr(open, close + 1 - open));
        if (!name.empty() && std::isalpha(static_cast<unsigned char>(name[0])))
          report(node, "there is no value " + inQuotes(name));
      }
      text.remove_prefix(close + 1);
    }
  }
  std::string fill(pugi::xml_node node, const char* attribute) const {
    return fill(node, std::string_view(node.attribute(attribute).value()));
  }

  std::optional<std::string> valueOf(std::string_view name) const {
    // The file's own values come before the constants, so a layout can have a value named like a
    // constant.
    if (auto at = values.find(name); at != values.end()) return at->second;
    if (auto at = reader.constants_.find(name); at != reader.constants_.end()) return at->second;
    // A run of two or more n's is a padded number. The length test also ends the recursion below,
    // which asks for the single "n".
    if (name.size() < 2 || name.find_first_not_of('n') != name.npos) return {};
    const auto number = valueOf("n");
    if (!number) return {};
    // With n at 9, "nn" gives "09". The min keeps the unsigned subtraction from wrapping when the
    // number is longer than the run, as 100 is for "nn".
    return std::string(name.size() - std::min(name.size(), number->size()), '0') + *number;
  }

  void readContent(pugi::xml_node node, SceneObject& object) {
    for (auto child : node)
      if (child.type() == pugi::node_element)
        readElement(child, object);
      else
        file.report(child.offset_debug() + static_cast<std::ptrdiff_t>(std::strspn(child.value(), " \t\r\n")),
                    "text stands outside of an attribute");
  }

  void readElement(pugi::xml_node node, SceneObject& around) {
    if (!node.attribute("repeat")) return readOnce(node, around, {});
    const auto range = parseRange(fill(node, "repeat"));
    Vec2 step;
    if (!range || (node.attribute("step") && !parseValue(fill(node, "step"), step)))
      return report(node, "repeat is written as \"5\" or \"1-5\", step as \"0 -40\"");
    // The values are put back after the loop, so a repeat inside another one gives the outer
    // number back when it is done.
    const Values outer = values;
    for (int i = range->first; i <= range->last; ++i) {
      values["n"] = printNumber(i);
      // The shift counts from the first copy, not from zero: for "9-10" with step "0 -40", copy 9
      // stays and copy 10 moves by -40.
      readOnce(node, around, step * static_cast<float>(i - range->first));
    }
    values = outer;
  }

  void readOnce(pugi::xml_node node, SceneObject& around, Vec2 shift) {
    if (node.name() == std::string_view("change")) return change(node, around);
    if (!node.attribute("name")) return readPart(node, around, nullptr);
    auto made = SceneObject::makeTemplate(fill(node, "name"));
    // Set before the attributes are read, so that a layer of the element's own replaces the
    // inherited one.
    made->setLayer(around.layer());
    // The object joins the tree before its parts are read, because depthAround looks through its
    // parents.
    SceneObject& object = *around.adopt(std::move(made));
    readPart(node, object, &object);
    // Has to follow readPart, where "at" sets the position outright and would wipe out the shift.
    object.setPosition(object.position() + Vec3(shift));
    // For a "use" element the content was read by use already; reading it here too would make
    // everything twice.
    if (node.name() != std::string_view("use")) readContent(node, object);
  }

  // What an element adds to its object. `own` is that object if the element made it.
  void readPart(pugi::xml_node node, SceneObject& object, SceneObject* own) {
    const std::string tag = node.name();
    if (tag == "use") return use(node, object, own);
    const ComponentKind* kind = reader.kinds_.find(tag);
    if (kind && kind->make) {
      Component& component = *object.attach(kind->make(), kind->updates);
      // A widget without a depth of its own is level with the one around it.
      if (auto* widget = dynamic_cast<Widget*>(&component)) widget->setDepth(depthAround(object));
      // The look goes first, so that the element's own attributes win.
      applyLook(node, component, *kind);
      apply(node, node, own, &component, kind);
    } else if (tag != "object") {
      // The object made for an unknown element stays and takes its place, so what is inside it can
      // still be read.
      report(node, "there is no element <" + tag + ">");
      for (auto attribute : node.attributes())
        if (own) setOnObject(*own, attribute.name(), attribute.value());
    } else if (own) {
      apply(node, node, own, nullptr, nullptr);
    }
    // Children of an unnamed component are not read, as there is no object of their own to hold
    // them.
    if (!own && (tag == "object" || node.first_child()))
      report(node, "<" + tag + "> needs a name to be an object of its own");
  }

  void applyLook(pugi::xml_node node, Component& component, const ComponentKind& kind) {
    if (!node.attribute("look")) return;
    const std::string name = fill(node, "look");
    const File* looks = reader.looks_;
    const auto look =
        looks ? looks->root().find_child_by_attribute("look", "name", name.c_str()) : pugi::xml_node();
    if (!look) return report(node, "there is no look " + inQuotes(name));
    // No object is passed, so a look can set just what the component has. Mistakes are logged at
    // the element that asked for the look.
    apply(node, look, nullptr, &component, &kind);
  }

  // Gives the attributes of an element (or of its look) to the object and component that they are for.
  void apply(pugi::xml_node node, pugi::xml_node from, SceneObject* object, Component* component,
             const ComponentKind* kind) {
    for (auto attribute : from.attributes()) {
      const std::string_view name = attribute.name();
      if (ofTheElement(name)) continue;
      const std::string text = fill(node, std::string_view(attribute.value()));
      std::optional<bool> done = object ? setOnObject(*object, name, text) : false;
      // An empty result isn't equal to false, so a value that the object couldn't read isn't
      // offered to the component as well.
      if (done == false && component) done = setOnComponent(*component, *kind, name, text);
      judge(node, name, text, done);
    }
  }

  void judge(pugi::xml_node node, std::string_view name, const std::string& text, std::optional<bool> done) {
    const std::string tag = "<" + std::string(node.name()) + ">";
    if (!done) report(node, inQuotes(text) + " is no value for " + std::string(name) + " of " + tag);
    if (done == false) report(node, tag + " has no " + std::string(name));
  }

  void use(pugi::xml_node node, SceneObject& object, SceneObject* own) {
    const std::string path = fill(node, "layout");
    const File* used = reader.open(path);
    if (!used) return report(node, "there is no layout " + inQuotes(path));
    // Comparing addresses is enough, since open gives the same File for the same path. The chain
    // goes through every layout being read, so longer circles are found too.
    for (const Reading* at = this; at; at = at->user)
      if (&at->file == used) return report(node, inQuotes(path) + " would hold itself");
    // The inner file doesn't see the values of this one; they have to be handed over as
    // attributes.
    Reading inner{reader, *used, {}, this};
    // Must come before the attributes, because the defaults tell which names are values of the
    // layout.
    inner.takeDefaults();
    for (auto attribute : node.attributes()) {
      const std::string_view name = attribute.name();
      if (name == "layout" || ofTheElement(name)) continue;
      const std::string text = fill(node, std::string_view(attribute.value()));
      if (auto value = inner.values.find(name); value != inner.values.end())
        value->second = text;
      else
        judge(node, name, text, own ? setOnObject(*own, name, text) : false);
    }
    // The layout's objects come first, so a "change" inside the element can reach them.
    inner.readContent(used->root(), object);
    readContent(node, object);
  }

  void takeDefaults() {
    // Goes in written order, so a default can use one that stands before it.
    for (auto attribute : file.root().attributes())
      values[attribute.name()] = fill(file.root(), std::string_view(attribute.value()));
  }

  void change(pugi::xml_node node, SceneObject& around) {
    const std::string path = fill(node, "path");
    const auto object = around.find(path);
    if (!object) return report(node, "there is no object " + inQuotes(path) + " to change");
    for (auto attribute : node.attributes()) {
      const std::string_view name = attribute.name();
      if (name == "path" || ofTheElement(name)) continue;
      const std::string text = fill(node, std::string_view(attribute.value()));
      auto done = setOnObject(*object, name, text);
      // Once one component has taken the attribute or failed to read it, the others are passed
      // over.
      for (auto& component : object->components())
        if (auto* kind = done == false ? reader.kinds_.of(*component) : nullptr)
          done = setOnComponent(*component, *kind, name, text);
      judge(node, name, text, done);
    }
    readContent(node, *object);
  }
};

LayoutReader::LayoutReader(Source source, const Kinds& kinds) : source_(std::move(source)), kinds_(kinds) {
  looks_ = open("looks");
  if (!looks_) return;
  for (auto attribute : looks_->root().attributes()) constants_[attribute.name()] = attribute.value();
}
// Defined here, where File is complete, as the map's unique_ptrs need that to delete it.
LayoutReader::~LayoutReader() = default;

const LayoutReader::File* LayoutReader::open(const std::string& path) {
  const auto known = files_.find(path);
  if (known != files_.end()) return known->second.get();
  // The empty entry stays if anything below fails, so a bad file is asked for and logged just
  // once.
  auto& file = files_[path];
  auto text = source_(path + ".xml");
  if (!text) return nullptr;
  auto opened = std::make_unique<File>(File{path, std::move(*text), {}});
  const auto result = opened->xml.load_buffer(opened->text.data(), opened->text.size());
  if (!result) {
    opened->report(result.offset, result.description());
    return nullptr;
  }
  file = std::move(opened);
  return file.get();
}

std::unique_ptr<SceneObject> LayoutReader::read(const std::string& path) {
  // Asked before open, which adds the entry itself. A file that was known already is kept, since
  // looks_ may point to it.
  const bool isUsed = files_.contains(path);
  const File* file = open(path);
  if (!file) return nullptr;
  auto object = SceneObject::makeTemplate(path.substr(path.rfind('/') + 1));
  Reading reading{*this, *file, {}, nullptr};
  reading.takeDefaults();
  reading.readContent(file->root(), *object);
  if (!isUsed) files_.erase(path);  // the object is kept instead
  return object;
}
