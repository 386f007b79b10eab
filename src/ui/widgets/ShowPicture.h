#pragma once
#include "ui/common/cmnUtilities.h"
#include "ui/widgets/PictureClaim.h"

// The picture with this id in M_Resource, as soon as it is there; 0 and those that don't exist are none. If
// the widget has been asked for a newer one by then, it shows that.
inline void ShowPicture(Ref<Picture> into, std::uint32_t res_id) {
  const PictureClaim claim(into);
  claim.set(nullptr);
  Tasks::get().run([claim, res_id]() -> Task<> {
    if (claim.holds() && res_id != 0) claim.set(co_await cmnUtilities::CreateResourceAsync(res_id));
  });
}
