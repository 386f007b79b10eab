#pragma once
#include <map>

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprite.h"
#include "protocol/common/OwnedRecords.h"
#include "ui/widgets/UICommonButton.h"

struct gdAvatar;
struct gdUnit;

// One party: its avatar and its four units side by side. It only shows them, and tells of taps.
class UIUnitTop_Party : public UIBase {
 public:
  static constexpr int AvatarSlot = -1;  // beside those of the units, 0 to 3
  using OnSlot = std::function<void(int slot)>;
  using Drawn = std::map<int, TexturePtr>;  // avatars by their numbers

  std::shared_ptr<Drawn> _cachedTex;  // one for all panels of a screen

  void SetCallback(const OnSlot& tap);
  void SetCallbackLong(const OnSlot& tap);
  void SetData(const bsNetResCommonUParty& data);
  void ShowAddButtons(bool show);  // on the empty slots

  const bsNetResCommonUParty& data() const { return _data; }
  const gdAvatar* avatar() const;  // both may be null
  const gdUnit* unit(int slot) const;
  std::uint32_t costTotal() const;

  const Bindings& GetInitialData() const override;
  void OnAwake() override;
  void OnUpdate() override;

 private:
  struct Slot : UIBase {
    Ref<UICommonButton> _btn;
    Ref<SceneObject> _tf00, _tf01, _add;
    Ref<Sprite> _type;
    Ref<Label> _rarity, _level, _cost;
    Ref<Picture> _bgTex;

    const Bindings& GetInitialData() const override;
    void SetData(const gdUnit* unit);
  };

  void showAvatar();
  bool isTooDear() const;
  void CostUpdate();

  bsNetResCommonUParty _data;
  bool _isRedCost = false;
  std::array<Ref<Slot>, 4> _slots;
  Ref<Label> _number, _avatarLevel, _costAll;
  Ref<SceneObject> _avatarTF00;
  Ref<UICommonButton> _avatarBtn;
  Ref<Picture> _avatarUiTex;
  Ref<Sprite> _avatarType;
};
