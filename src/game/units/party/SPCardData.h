#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/widgets/UICommonButton.h"

// The special card of the party on the page (UI/party_card).
class SPCardData : public UIBase {
 public:
  void SetData(std::uint16_t spcard_id);
  void SetEditing(bool on);  // its button then leads to the choice of another
  void SetUsed(bool used);   // off where battles have no cards

  const Bindings& GetInitialData() const override;
  void OnAwake() override;

 private:
  void show();

  std::uint16_t _data = 0;
  bool _is_used = true, isEditing_ = false;
  Ref<UICommonButton> _btn;
  Ref<Label> _text, _name;
  Ref<SceneObject> _iconTF;
  Ref<Picture> _icon;
};
