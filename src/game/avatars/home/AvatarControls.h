#pragma once
#include <functional>

#include "engine/task/Task.h"

// What the avatar home lets the player do to an avatar, from the first dialog to the last. Each keeps to the
// avatar that it was begun for, wherever the carousel goes meanwhile.
//
//   run(UIAvatarTopDelete::OnAvatartDelete(slot_no, [this, slot_no] { UpdateDeleteMaking(slot_no); }));

namespace UIAvatarTopNameChange {
Task<> OnNameChange(int avatar_no, std::function<void()> renamed);
}

// After a question and ten seconds in which the player can think again.
namespace UIAvatarTopDelete {
Task<> OnAvatartDelete(int avatar_no, std::function<void()> deleted);
}
