#pragma once
#include <functional>
#include <string>

#include "engine/layout/Grid.h"
#include "engine/ui/Label.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/widgets/UICommonButton.h"

// Asks which ranking of the guilds is to be seen, or only which class:
//
//   UIGuildRankingSortDialog::OpenRankingSortDialog([this](auto kind) { run(fetch(kind)); });
//
// The callback runs when the dialog has gone, and not at all when it was closed without a choice.
class UIGuildRankingSortDialog : public UIModalBase {
 public:
  UIGuildRankingSortDialog();

  enum RankingSortKind {
    CurrentRanking,
    PreviousTermRanking,
    AClassRanking,
    BClassRanking,
    CClassRanking,
    DClassRanking,
    EClassRanking,
    Max
  };
  struct Choice {
    std::uint8_t ranking_type;      // EGuildRankngType
    int name;                       // in the string table; of a class's ranking that of the class
    std::uint8_t gvg_class_id = 0;  // 0: it is no class
    std::string rankingName() const;
  };
  static const Choice& Of(RankingSortKind kind);

  using RankingSortCallBack = std::function<void(RankingSortKind kind)>;
  static void OpenRankingSortDialog(RankingSortCallBack chosen);
  static void OpenRewardSortDialog(RankingSortCallBack chosen);  // with the classes alone

 private:
  static void open(bool classesOnly, RankingSortCallBack chosen);

  Get<Grid> grid;
  Add<UICommonButton, Max> buttons_;
  Get<Label, Max> labels_;
  Add<UICommonButton> buttonCloseMark;
};
