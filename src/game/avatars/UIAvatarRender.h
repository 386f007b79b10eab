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
//   render_->SetEquipMode(UIAvatarUtility::MAIN);
//   co_await render_->RoutineNewRender();
//   render_->SetEquipHead(equip_no);  // shows in the next frame
class UIAvatarRender : public UIBase {
 public:
  enum eDisplayMode {
    NORMAL,  // with its equipment
    MAKING,  // with the outfit and weapon chosen from UIAvatarItemList
  };

  // ---- what is shown; these draw nothing by themselves
  void SetAvatarData(const gdAvatar* avatar);  // null: none
  void SetTexture(Ref<Picture> picture) { picture_ = picture; }
  void SetDisplayMode(eDisplayMode mode);
  void SetEquipMode(UIAvatarUtility::eEquip mode) { equipMode_ = mode; }
  AvatarLook look() const;

  // ---- changes, which show in the next frame. Without an avatar they do nothing.
  void SetEquipBodyID(int index) { choose(bodyChoice_, index); }
  void SetEquipWeaponID(int index) { choose(weaponChoice_, index); }
  // An owned piece by its number, or 0, into the set of the equip mode.
  void SetEquipWeapon(std::uint64_t equip_no) { wear(gdEquipIndex::eWeapon, equip_no); }
  void SetEquipHead(std::uint64_t equip_no) { wear(gdEquipIndex::eHead, equip_no); }
  void SetEquipBody(std::uint64_t equip_no) { wear(gdEquipIndex::eBody, equip_no); }

  // ---- drawing. The routines end when the picture is there, or the renderer is gone.
  Task<> RoutineNewRender() { return redraw(true); }      // keeps what it loaded, for further changes
  Task<> RoutineUpdateRender() { return redraw(false); }  // lets it go
  void RemoveBare();  // lets go of what it loaded and of what it was about to draw; the picture stays
  static void RerealseUITexture(Ref<Picture> picture);

  void PlayWin();
  bool IsAnimation() const { return isWinning_; }

  void OnUpdate() override;

 private:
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

  std::optional<AvatarFigure> figure_;
  bool isStale_ = false, isWinning_ = false, keepsFigure_ = false;
};
