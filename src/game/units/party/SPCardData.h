#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/widgets/UICommonButton.h"

// The special card of the party on the page (UI/party_card).
class SPCardData : public UIBase {
 public:
  SPCardData();
  void SetData(std::uint16_t spcard_id);
  void SetEditing(bool on);  // its button then leads to the choice of another
  void SetUsed(bool used);   // off where battles have no cards

  void OnAwake() override;

 private:
  void show();

  std::uint16_t _data = 0;
  bool _is_used = true, isEditing_ = false;
  Add<UICommonButton> _btn;
  Get<Label> _text, _name;
  Get<SceneObject> _iconTF;
  Get<Picture> _icon;
};
