#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/content/Kinds.h"

// Reads object trees that authors write as text. A file holds what its object has:
//
//   <layout text="OK">                                  values that the file takes, with their defaults
//     <sprite sprite="btn_00" size="200 60"/>           no name: a component of the object around it
//     <label name="text" at="0 2" text="{text}"/>       a name: an object below it, with this component
//     <object name="marks">                             an object with nothing in it but what follows
//       <sprite name="mark_{nn}" repeat="1-5" step="40 0"/>
//     </object>
//   </layout>
//
// Objects have: name, at, scale, turn, active, and layer, which those below them take over. Every component
// can be written with enabled="false". A widget's depth counts from that of the widget around it in the same
// panel.
//   <use layout="parts/button" text="NO"/>   puts in what another file holds: into an object of its own
//                                            when it has a name, else into the one around it
//   <change path="a/b" text="NO">…</change>  changes and adds to an object that stands there already
//   repeat="5", repeat="1-5"                 so many copies, step apart; {n} is the number, {nn} with two
//                                            digits
//   look="title"                             the attributes of <look name="title" …/> in looks.xml, before
//                                            its own
// The attributes of looks.xml's outermost element are values that all files know.
class LayoutReader {
 public:
  using Source = std::function<std::optional<std::string>(const std::string& file)>;

  LayoutReader(Source source, const Kinds& kinds);
  ~LayoutReader();

  // An object named after the file ("ui/home" is "home"), or nothing when there is none that can be read.
  // Every mistake in it is one line in the log; all else stands.
  std::unique_ptr<SceneObject> read(const std::string& path);

 private:
  struct File;
  struct Reading;
  using Values = std::map<std::string, std::string, std::less<>>;

  const File* open(const std::string& path);

  Source source_;
  const Kinds& kinds_;
  std::map<std::string, std::unique_ptr<File>> files_;  // that other layouts use
  Values constants_;
  const File* looks_ = nullptr;
};
