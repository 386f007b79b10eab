// A page shows a drawn picture of the game as "pictures/NAME.png". The server can't read bundles, so each
// that a page or a news item names is also put where it finds it.
#include <set>

#include "tools/pack/PicturePath.h"

MAKER(web) {
  constexpr std::string_view folder = "pictures/";
  std::vector<std::string> files = maker.files("web", ".html");
  for (const auto& more : {maker.files("web", ".css"), maker.files("server", ".json")})
    files.insert(files.end(), more.begin(), more.end());

  std::set<std::string> names;
  for (const std::string& file : files) {
    const std::string text = maker.read(file);
    for (std::size_t at = 0; (at = text.find(folder, at)) != text.npos;) {
      at += folder.size();
      const std::string name = text.substr(at, text.find('.', at) - at);
      if (!names.insert(name).second) continue;
      const std::string path = pack::picturePath(maker, name);
      maker.addLater(name, path, [file, name, path](pack::Job& job) {
        const auto picture = job.made(path);
        if (!picture) throw pack::Mistake{file, 0, "nobody has drawn the picture " + name};
        job.put("web/pictures/" + name + ".png", *picture);
      });
    }
  }
}
