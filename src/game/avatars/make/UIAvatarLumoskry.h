#pragma once
#include "engine/puppet/Puppet.h"
#include "ui/UIBase.h"

// The divination: over the whole screen it shows which kind of power the quiz has found. It hears touches
// anywhere, so its caller keeps them from the screen below.
//
//   co_await _lumoskry->StartAnim(avatar.avatar_qel_type_id);
class UIAvatarLumoskry : public UIBase {
 public:
  Task<> StartAnim(int qel_type);

 private:
  Task<> opening();
  Task<> fork();
  Task<> reveal(std::string clip);

  Ref<SceneObject> _target;
  Ref<Puppet> _root;
  int _result_roop_point = 0;  // the frame from which a reveal repeats; 0: it doesn't
};
