/*
 * Opens a modal menu with one of two groups of buttons, each button leading to another screen.
 * Open creates the menu and hands the mode to InitButtons, which shows the group and gives each
 * button its view and its tutorial lock from the table. A choice changes the view and destroys the
 * menu.
 */
#include "game/avatars/home/UIAvatarSubmenu.h"

#include "game/Screens.h"
#include "game/tutorial/gsTutorial.h"

namespace {

struct SubmenuEntry {
  int view;
  // An entry that names no lock is registered with this value.
  int lock = TLF_MAX;
};

// The entries stand in the order of the group's buttons.
constexpr struct {
  const char* group;
  SubmenuEntry entries[5];
} submenus[] = {{"menu_equip",
                 {{View::UIEquipmentEditView, TLF_EquipChange},
                  {View::UIEquipmentListView},
                  {View::UIEquipmentMakeView, TLF_EquipMake},
                  {View::UIEquipmentSellView},
                  {View::UIEquipmentPowerupView, TLF_EquipPowerUp}}},
                {"menu_auraememory",
                 {{View::UIAuraMemorySelectView},
                  {View::UISkillBlockListView},
                  {View::UIInChipListView, TLF_Inchip},
                  {View::UIInChipSellView, TLF_Inchip},
                  {View::UIInChipEnhanceView, TLF_Inchip}}}};

}  // namespace

Ref<UIAvatarSubmenu> UIAvatarSubmenu::Open(Mode mode) {
  const auto menu = Create<UIAvatarSubmenu>(Resource::ui_avatar_submenu);
  menu->object()->setName("ui_avatar_submenu");
  menu->InitButtons(mode);
  return menu;
}

void UIAvatarSubmenu::InitButtons(Mode mode) {
  // The mode is the index into submenus, so the rows there must stand in the order of the enum.
  const auto group = object()->find(submenus[mode].group);
  group->setActive(true);
  for (int place = 0; const SubmenuEntry& entry : submenus[mode].entries) {
    // Place 0 gives btn_00, place 4 gives btn_04.
    const auto button = group->find(formatText("btn_{0:D2}", place++))->add<UICommonButton>();
    button->SetCallback([this, entry] {
      ViewHolder()->ChangeView(entry.view);
      object()->destroy();
    });
    if (entry.view == View::UISkillBlockListView) button->setEnabled(!gsTutorial::IsFirstTutorial());
    gsTutorial::RegistLockButton(entry.lock, button);
  }
}

void UIAvatarSubmenu::OnBackground() {
  if (gsTutorial::IsFirstTutorial()) return;  // its script waits for one of the buttons
  gsSound::PlaySE(SE::SE_CANCEL);
  Close();
}
