#pragma once
#include "data/gdUserDataAvatar.h"
#include "game/avatars/UIAvatarUtility.h"
#include "ui/UIBase.h"
#include "ui/common/AvatarFigure.h"

class Picture;

// Shows an avatar in a picture while the player changes it. It works on a copy of its own.
//
//   render_->SetTexture(picture_);
//   render_->SetAvatarData(gdUserData::Avatar().GetAvatar(1));
//   co_await render_->RoutineNewRender();
//   render_->SetHair(3);  // shows by itself
class UIAvatarRender : public UIBase {
 public:
  enum eDisplayMode {
    NORMAL,  // with its equipment
    MAKING,  // with the outfit and weapon chosen from UIAvatarItemList
    VIEWER,  // with the ids of SetEquipViewer
  };

  // ---- what is shown; these draw nothing by themselves
  void SetAvatarData(const gdAvatar* avatar);  // null: none
  gdAvatar* GetAvatarData() { return avatar_ ? &*avatar_ : nullptr; }
  gdAvatar* GetAvatarDataNew();  // without weapon and outfit from now on
  void SetTexture(Ref<Picture> picture) { picture_ = picture; }
  void SetDisplayMode(eDisplayMode mode);
  void SetEquipMode(UIAvatarUtility::eEquip mode) { equipMode_ = mode; }
  // Weapon, head, body and two ornaments, then head, body and aura as worn for their looks.
  void SetEquipViewer(const std::array<std::uint16_t, 8>& ids) { viewed_ = ids; }
  void SetVoice(std::uint8_t voice_set);
  int GetEquipWeapon() const;  // the id; in MAKING the place in the list
  int GetEquipBody() const;
  AvatarLook look() const;

  // ---- changes, which show as soon as their pictures have come. Without an avatar they do nothing.
  void SetBody(std::uint8_t body_type) { change(&AvatarConfig::body_type, body_type); }
  void SetFace(std::uint8_t face) { change(&AvatarConfig::face_id, face); }
  void SetEyesColor(std::uint8_t color) { change(&AvatarConfig::eyes_color_id, color); }
  void SetHair(std::uint8_t hair) { change(&AvatarConfig::hair_id, hair); }
  void SetHairColor(std::uint8_t color) { change(&AvatarConfig::hair_color_id, color); }
  void SetEquipBodyID(int index) { choose(bodyChoice_, index); }
  void SetEquipWeaponID(int index) { choose(weaponChoice_, index); }
  // An owned piece by its number, or 0, into the set of the equip mode.
  void SetEquipWeapon(std::uint64_t equip_no) { wear(gdEquipIndex::eWeapon, equip_no); }
  void SetEquipHead(std::uint64_t equip_no) { wear(gdEquipIndex::eHead, equip_no); }
  void SetEquipBody(std::uint64_t equip_no) { wear(gdEquipIndex::eBody, equip_no); }

  // ---- drawing. The routines end when the picture is there, or the renderer is gone.
  Task<> RoutineNewRender() { return redraw(true); }      // keeps what it loaded, for further changes
  Task<> RoutineUpdateRender() { return redraw(false); }  // lets it go
  Task<> RoutineWaitUpdateTexture();
  void RemoveBare();  // lets go of what it loaded and of what it was about to draw; the picture stays
  static void RerealseUITexture(Ref<Picture> picture);

  void PlayWin();
  bool IsAnimation() const { return isWinning_; }

  // ---- icons, which never reach the picture
  Task<> RoutineAvatarCreateIcon(const gdAvatar* avatar);  // of its own avatar, unless this is null
  Task<> RoutineAvatarCreateIconAfter();
  void ResetIconSetting() { icon_ = nullptr; }
  TexturePtr GetTextureAvaterIcon() { return std::exchange(icon_, nullptr); }
  std::string GetAvatarCreateIcon();  // a PNG file in Base64; empty without an icon

  void OnUpdate() override;

 private:
  void change(std::uint8_t AvatarConfig::*field, std::uint8_t value);
  void choose(int& choice, int index);
  void wear(int place, std::uint64_t equip_no);
  std::uint16_t idIn(UIAvatarUtility::eEquip set, int place) const;
  Task<> redraw(bool keep);
  AvatarFigure& dressed();
  void drawStill();

  std::optional<gdAvatar> avatar_;
  Ref<Picture> picture_;
  eDisplayMode displayMode_ = NORMAL;
  UIAvatarUtility::eEquip equipMode_ = UIAvatarUtility::ALL;
  int bodyChoice_ = 0, weaponChoice_ = 0;
  std::array<std::uint16_t, 8> viewed_{};

  std::optional<AvatarFigure> figure_;
  TexturePtr icon_;
  bool isStale_ = false, isWinning_ = false, keepsFigure_ = false;
};
