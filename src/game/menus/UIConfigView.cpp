// The settings. A switch acts at once, so that one hears what it does, but lasts only when one decides.
#include "app/device/gsNotification.h"
#include "engine/touch/Toggle.h"
#include "game/Screens.h"
#include "ui/list/UITabs.h"
#include "ui/widgets/bsExclusiveOnClickMan.h"

namespace {

// ---- the rules

struct Switch {
  // The names of the tab and of the row in it, from which setButton builds the path to the two
  // buttons.
  const char *tab, *row;
  bool (*isOn)();
  void (*set)(bool);  // applies and saves it
};
constexpr Switch switches[] = {
    {"sound_win", "anchor_bgm_win", gsSound::IsOptionBGM, gsSound::SetOptionBGM},
    {"sound_win", "anchor_se_win", gsSound::IsOptionSE, gsSound::SetOptionSE},
    {"sound_win", "anchor_voice_win", gsSound::IsOptionVoice, gsSound::SetOptionVoice},
    {"push_win", "anchor_stamina_win", gsNotification::IsOptionStamina, gsNotification::SetOptionStamina},
    {"push_win", "anchor_event_win", gsNotification::IsOptionEvent, gsNotification::SetOptionEvent},
    {"push_win", "anchor_gvg_win", gsNotification::IsOptionGvGBtl, gsNotification::SetOptionGvGBtl},
    {"push_win", "anchor_news_win", gsNotification::IsOptionNews, gsNotification::SetOptionNews},
};

// ---- what is seen

struct UIConfigMain : UIBase {
  Get<SceneObject> tab_sound_{this, "sound_win"};
  Get<SceneObject> tab_push_{this, "push_win"};
  Add<UICommonButton> tab_sound_button_{this, "anchor_tab_win/sort_grid/option_lib_btn_00"};
  Add<UICommonButton> tab_push_button_{this, "anchor_tab_win/sort_grid/option_lib_btn_01"};
  Add<UICommonButton> btn_decide_{this, "config_comp_btn/comp_btn"};
  UITabs tabs;

  void OnAwake() override {
    SetPageGuide(Text::VIEWCOMMENT_Config);
    // Each tab button is paired with the window it shows. The switches of both windows are set up
    // at once below, whichever tab is open.
    tabs.Set({{tab_sound_button_, tab_sound_}, {tab_push_button_, tab_push_}});
    for (const Switch& one : switches)
      for (const bool on : {true, false}) setButton(one, on);
  }

  // A row has one button for on and one for off, and exactly one of the two is set: if the sound
  // is off, isOn() == on is false for the first and true for the second.
  void setButton(const Switch& one, bool on) {
    const auto button =
        object()->find(formatText("{0}/scroll view_sound/grid/{1}/toggle_onoff/{2}", one.tab, one.row,
                                  on ? "option_config_btn_on" : "option_config_btn_off"));
    button->get<Toggle>()->setValue(one.isOn() == on);
    button->add<UICommonButton>()->SetCallback([set = one.set, on] {
      bsExclusiveOnClickMan::Reset();
      set(on);
    });
  }
};
PART(UIConfigMain);

// ---- what happens

class UIConfigView : public UIView {
  // Each switch's setter with the value it had on entering. As long as the list isn't empty,
  // leaving undoes the changes.
  std::vector<std::pair<void (*)(bool), bool>> undecided;  // what is put back when the view is left

  void OnStart() override {
    for (const Switch& one : switches) undecided.emplace_back(one.set, one.isOn());
    Show<UIConfigMain>(Resource::ui_option_config)->btn_decide_->SetCallback([this] {
      // Must come before going back, since leaving runs OnDestroy, which would otherwise restore
      // the old values over the chosen ones.
      undecided.clear();
      Holder()->BackViewSoon();
    });
  }

  void OnDestroy() override {
    // The list is emptied as it is taken, so if both OnDestroy and destroyed are called, the
    // second finds nothing to do. All switches are set again, also those that were not touched.
    for (const auto [set, wasOn] : std::exchange(undecided, {})) set(wasOn);
  }
  void destroyed() override { OnDestroy(); }  // the window was closed

  BackMode BackButtonMode() const override { return BackMode::Original; }
  // Nothing is cleared here, so going back this way gives up the changes.
  void OnBackButtonMethod() override { Holder()->ChangeView(View::UIOptionView); }
};
PART(UIConfigView);

}  // namespace
