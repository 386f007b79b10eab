// content/stories/NAME.txt becomes bbq/NAME.bbq.bytes.
#include <map>

#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/SoundBGMTable.h"
#include "tables/rows/SoundSETable.h"
#include "tables/rows/ViewSettingsTable.h"
#include "tools/pack/Store.h"
#include "tools/pack/bundles/BundleRules.h"
#include "tools/pack/scripts/StoryCompiler.h"
#include "tools/pack/tables/Columns.h"
#include "tools/pack/tables/RowFile.h"

namespace {

std::string scriptPathOf(const std::string& story) { return "bbq/" + pack::stemOf(story) + ".bbq.bytes"; }

// Nothing is fetched while a script runs, so its pictures come in its own download or before it.
bool isThereInTime(const BundleRules& bundles, const std::string& picture, const std::string& script) {
  const std::uint8_t download = bundles.placeOf(picture).attr;
  return download == Table::eM_AssetbundleAttr::FIRST_DOWNLOAD || download == bundles.placeOf(script).attr;
}

// Gives the compiler a lookup for names it doesn't know itself. The tables are asked in a fixed
// order and the first match wins. The function refers to the tables and bundles, which have to
// outlive it, but keeps its own copy of the script's path.
pack::StoryNames namesOfTables(const gdTable& tables, const BundleRules& bundles, const std::string& script) {
  return [&, script](const std::string& name) -> std::optional<pack::StoryConstant> {
    for (const auto& row : tables.SoundBGM)
      if (row.name == name) return row.key;
    for (const auto& row : tables.SoundSE)
      if (row.name == name) return row.key;
    // A view setting is handed on as its name, unlike the sounds above, which give their keys.
    for (const auto& row : tables.ViewSettings)
      if (row.name == name) return name;
    for (const auto& row : tables.Unit)
      if (!row.library_exclusion_flag && std::string(row.name1) == name) return std::int32_t(row.unit_id);

    // No number leads to a lookup of id 0. Without a row for a .png the answer is empty, and the
    // compiler calls the name unknown.
    const auto* picture = tables.Resource.Item(numberOf("M_Resource.resource_id", name).value_or(0));
    if (!picture || !picture->path.ends_with(".png")) return std::nullopt;
    // File and line stay blank, since the compiler catches this and refuses the story's current
    // line with the same text.
    if (!isThereInTime(bundles, picture->path, script))
      throw pack::Mistake{"", 0, name + " is downloaded later than this story: see bundles.txt"};
    // The commands know the pictures of this folder by their files.
    constexpr std::string_view folder = "adv/";
    // "adv/a.png" becomes the text "a.png", while a picture elsewhere becomes its id as an
    // integer.
    if (picture->path.starts_with(folder)) return picture->path.substr(folder.size());
    return std::int32_t(picture->resource_id);
  };
}

// Stories and the rows of scripts in M_Resource come in pairs. Whatever another table names has a row there.
void checkStoryRows(pack::Maker& maker, const std::vector<std::string>& stories) {
  const auto& resources = maker.tables().Resource;
  // Starts with the rows of all scripts; each story strikes out its own, and what is left has no
  // story.
  std::map<std::string, std::uint32_t> unwritten;
  for (const auto& row : resources)
    if (row.path.ends_with(".bbq.bytes")) unwritten[row.path] = row.resource_id;
  // Mistakes are collected, so that one run reports them together.
  std::vector<pack::Mistake> mistakes;
  for (const std::string& story : stories)
    if (!unwritten.erase(scriptPathOf(story)))
      mistakes.push_back({story, 0, "M_Resource has no row with the path " + scriptPathOf(story)});

  const std::string table = "tables/M_Resource.txt";
  for (const auto& [path, id] : unwritten) {
    // The loaded table doesn't tell where a row was written, so the text is read again to find the
    // line with this id.
    const RowFile written("M_Resource", resources.columns(), maker.read(table));
    for (const auto& row : written.rows())
      if (row[0].number == id)
        mistakes.push_back({table, row[0].line, "nobody has written the story for " + path});
  }
  if (!mistakes.empty()) throw mistakes;
}

}  // namespace

MAKER(stories) {
  std::vector<std::string> stories = maker.files("stories", ".txt");
  // Shared files are compiled into the stories that use them and need no row of their own.
  std::erase_if(stories, [](const std::string& file) { return file.starts_with("stories/shared/"); });
  checkStoryRows(maker, stories);

  const gdTable& tables = maker.tables();
  std::string recipe;
  // Names from these five tables end up as constants in the scripts, so a change in one of them
  // has to change the recipe.
  for (const Table::AnyTable* table : std::initializer_list<const Table::AnyTable*>{
           &tables.SoundBGM, &tables.SoundSE, &tables.ViewSettings, &tables.Unit, &tables.Resource})
    recipe += pack::hashOf(table->SaveBinary());
  // The tables are captured by reference and must still be there when the job runs.
  for (const std::string& story : stories)
    maker.add(story, recipe, [&tables, story](pack::Job& job) {
      const BundleRules bundles(job);
      const std::string script = scriptPathOf(story);
      job.put(script, pack::compileStory(job, story, namesOfTables(tables, bundles, script)));
    });
}
