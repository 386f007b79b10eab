#pragma once
#include <typeindex>

#include "assets/bundles/gdResource.h"
#include "engine/task/Task.h"
#include "tables/Date.h"

// What every screen uses.
namespace cmnUtilities {

// ---- assets by their id in M_Resource: textures, unless another type is asked for. A missing one is null.
//
//   picture->setTexture(co_await cmnUtilities::CreateResourceAsync(unit.icon));

// While it is on, what was loaded once is there at once. The frame of the views sees to both.
inline bool IsCacheResource = false;
void CacheResourceClear();

// Finished, when it is needed at once; otherwise shared by all who wait for it.
template <class T>
gdResource::Handler LoadResource(std::uint32_t res_id, bool atOnce);

template <class T = Texture>
std::shared_ptr<T> CreateResource(std::uint32_t res_id) {
  return LoadResource<T>(res_id, true)->template GetAsset<T>();
}
template <class T = Texture>
Task<std::shared_ptr<T>> CreateResourceAsync(std::uint32_t res_id) {
  const auto handler = LoadResource<T>(res_id, false);
  co_await until([&] { return handler->IsFinish(); });
  co_return handler->template GetAsset<T>();
}

// ---- scene objects

inline void InitGameObject(Ref<SceneObject> go, Ref<SceneObject> parent) { go->setParent(parent); }

// ---- texts. Their length is counted in UTF-16 units.

// In one line; if it is longer than maxLen, its end is replaced by the mark of what is left out.
std::string StringCutter(std::string_view src, int maxLen);
std::string GetStringEnable(std::string_view s);  // what a player typed, for labels

// ---- dates, by the server's clock. One that is past has no time left.

std::string DateToRestTimeHMS(DateTime date);  // 26:03:04, --:--:--
// Neither end belongs to the period.
bool IsHoldingPeriodDate(DateTime start_date, DateTime end_date);
bool IsHoldingPeriodDate(const Table::Date& start_date, const Table::Date& end_date);

// ---- colours

Color ToColor(std::string_view color_code);  // "#ff8800", "ff8800cc"; white when it can't be read
Color ToColorRGB(std::int32_t rgb);

// ---- how they are kept

gdResource::Handler FindLoad(std::uint32_t res_id, std::type_index type);  // null when none is kept
void KeepLoad(std::uint32_t res_id, std::type_index type, gdResource::Handler load);

template <class T>
gdResource::Handler LoadResource(std::uint32_t res_id, bool atOnce) {
  if (const auto kept = FindLoad(res_id, typeid(T)))
    if (kept->IsFinish() ? bool(kept->template GetAsset<T>()) : !atOnce) return kept;
  const auto load = atOnce ? gdResource::LoadDownload<T>(res_id, gdResource::SCENE)
                           : gdResource::LoadDownloadAsync<T>(res_id, gdResource::SCENE);
  KeepLoad(res_id, typeid(T), load);
  return load;
}

}  // namespace cmnUtilities
