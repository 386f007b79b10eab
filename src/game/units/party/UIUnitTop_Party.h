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
  UIUnitTop_Party();

  static constexpr int AvatarSlot = -1;  // beside those of the units, 0 to 3
  using OnSlot = std::function<void(int slot)>;
  using Drawn = std::map<int, TexturePtr>;  // avatars by their numbers

  std::shared_ptr<Drawn> _cachedTex;  // one for all panels of a screen

  void SetCallback(const OnSlot& tap);
  void SetCallbackLong(const OnSlot& tap);
  void SetData(const bsNetResCommonUParty& data);
  void ShowAddButtons(bool show);  // on the empty slots
  // The stamina that the party's cost may not exceed; at first the most that the player can have.
  void SetHaveStamina(std::function<std::int64_t()> getHaveStamina) {
    _getHaveStamina = std::move(getHaveStamina);
  }

  const bsNetResCommonUParty& data() const { return _data; }
  const gdAvatar* avatar() const;  // both may be null
  const gdUnit* unit(int slot) const;
  std::uint32_t costTotal() const;

  // For developers, who try out how the units' pictures stand best, and then write that into M_UnitResSet.
  struct PosScale {
    std::int16_t scale = 1000;          // in thousandths; 0: as it is drawn
    std::int16_t pos_x = 0, pos_y = 0;  // in hundredths
    bool operator==(const PosScale&) const = default;
  };
  using PosScales = std::array<PosScale, 4>;
  PosScales Debug_PosScaleBuff() const;        // as the four pictures stand now
  PosScales Debug_GetDefaultPosScale() const;  // as the table says
  void Debug_PosScale(const PosScales& src);

  void OnAwake() override;
  void OnUpdate() override;

 private:
  struct Slot : UIBase {
    Slot();

    Add<UICommonButton> _btn;
    Get<SceneObject> _tf00, _tf01, _add;
    Get<Sprite> _type;
    Get<Label> _rarity, _level, _cost;
    Get<Picture> _bgTex;

    PosScale Debug_PosScaleBuff;

    void SetData(const gdUnit* unit);
    void Debug_PosScale(const PosScale& src);
  };

  void showAvatar();
  bool isTooDear() const;
  void CostUpdate();

  bsNetResCommonUParty _data;
  std::function<std::int64_t()> _getHaveStamina;
  bool _isRedCost = false;
  std::array<Ref<Slot>, 4> _slots;
  Get<Label> _number, _avatarLevel, _costAll;
  Get<SceneObject> _avatarTF00;
  Add<UICommonButton> _avatarBtn;
  Get<Picture> _avatarUiTex;
  Get<Sprite> _avatarType;
};
