/*
 * Fills the pages of a tabbed status window from plain values and switches between them. The pages
 * with a fixed layout write into labels found by path; the lists clear their grids and make cells
 * anew from prefabs at each filling, and the paged ones spread them over as many pages as they
 * need. A derived screen binds the fifth tab and its page, fills the pages and then calls
 * SelectFirstTab; later fillings go through Refill, which relies on the tabs already set.
 */
#include "game/status/UIStatusWindow.h"

#include "engine/layout/UIScrollViewEx.h"
#include "game/Screens.h"
#include "ui/list/ValueRows.h"

namespace {

// The name is formatted with the cell's place in its grid, so it can be given only after the cell
// was created there.
Ref<SceneObject> addCell(Ref<Grid> grid, std::uint32_t res_id, const char* name) {
  const auto cell = cmnUIUtility::CreatePrefab(res_id, grid->object());
  cell->setName(formatText(name, cell->siblingIndex()));
  cell->setLayerOfTree(grid->object()->layer());
  grid->reposition();
  return cell;
}

struct SkillCell : UIBase {
  Add<UICommonButton> _btn{this, ""};
  Get<Label> _name{this, "label_01"};
  Get<Label> _ruby{this, "label_02"};
  Get<SceneObject> _label03{this, "label_03"};
  Get<SceneObject> _label04{this, "label_04"};
  Get<Label> _cost{this, "label_num_01"};
  Get<Label> _turn{this, "label_num_02"};
  Get<Picture> _tex{this, "skill_icon/icon/ic"};
  Get<SceneObject> _lock{this, "skill_icon/icon/ic_lock"};
  Get<SceneObject> _unlock{this, "skill_icon/icon/ic_bg_1"};
  Get<SceneObject> _empty{this, "skill_icon/icon/empty"};

  void SetData(const UIStatus_Skill::Skill& skill) {
    _name->setText(skill.name);
    _ruby->setText(skill.ruby);
    _cost->setText(skill.cost);
    _turn->setText(formatText("{0:F2}", skill.turn / 100.f));
    _empty->setActive(false);
    _lock->setActive(skill.isLocked);
    // A locked skill is treated as having no icon, so its picture is asked for with 0 and the lock
    // stands without the icon's background.
    const std::uint32_t icon = skill.isLocked ? 0 : skill.icon;
    _unlock->setActive(icon != 0);
    ShowPicture(_tex, icon);
    _btn->SetCallback(skill.tap);
    _btn->SetButtonSe(skill.tap ? SE::SE_OK : -1);
  }

  void SetEmpty() {
    _name->setText("-");
    for (const auto& caption : {_label03, _label04}) caption->setActive(false);
    _btn->SetButtonSe(-1);
  }
};

struct SpecialCell : UIBase {
  using SkillSet = UIStatus_Special::SkillSet;
  Add<UICommonButton> _btn{this, ""};
  Get<Label> _name{this, "label_01"};

  void SetData(const SkillSet& set) {
    // Indexed by SkillSet::Kind, so the order must be that of the enum. The chosen icon is
    // switched on and no other is switched off, which suits a cell that is filled once.
    constexpr const char* icons[] = {"skill_icon", "equip_icon", "lock_icon", "empty_icon"};
    object()->find(icons[set.kind])->setActive(true);
    _name->setText(cmnUtilities::StringCutter(set.description, UIStatus_Special::longest));
    _btn->SetCallback(set.tap);
    if (!set.tap) _btn->SetButtonSe(-1);
  }
};

}  // namespace

void UIStatus_Status::Show(const Values& values) {
  static const ValueRows<Values> rows{
      {"left/label_status_num_00", &Values::hp},     {"left/label_status_num_01", &Values::mop},
      {"left/label_status_num_02", &Values::charge}, {"left/label_status_num_03", &Values::type},
      {"right/label_status_num_04", &Values::power}, {"right/label_status_num_05", &Values::toughness},
      {"right/label_status_num_06", &Values::speed}, {"right/label_status_num_07", &Values::technique},
      {"right/label_status_num_08", &Values::sense}, {"right/label_status_num_09", &Values::mental},
  };
  rows.Show(object(), values);
}

UIStatus_Qel::UIStatus_Qel() { _hex.bind(this, "left/hex/pos_hex"); }

// Index 0 is label_status_num_04 and index 5 is label_status_num_09.
Ref<Label> UIStatus_Qel::label(int index) const {
  return object()->find(formatText("left/label_status_num_{0:D2}", 4 + index))->get<Label>();
}

// The labels have an order of their own, with Emit third, while the chart goes clockwise by
// another. The cap at 99 is for the text alone: the chart gets the levels as they are, so that a
// hidden one still reaches it.
void UIStatus_Qel::Show(const QelStatus& levels) {
  for (int index = 0; const int level : {levels.Enhance, levels.Transmute, levels.Emit, levels.Conjure,
                                         levels.Manipulate, levels.Special})
    label(index++)->setText(std::to_string(std::min(level, 99)));
  _hex->UpdateInfoHex(levels);
}

void UIStatus_Qel::ShowInstead(const std::string& text) {
  for (int index = 0; index < 6; ++index) label(index)->setText(text);
  // One hidden level is enough, since the chart looks at the highest of the six.
  _hex->UpdateInfoHex({UIAvatarTopQelHex::Hidden});
}

UIStatus_Skill::UIStatus_Skill() { _grid.bind(this, "Grid"); }

void UIStatus_Skill::Show(std::vector<Skill> skills) {
  const auto add = [&] {
    return addCell(_grid, Resource::ui_list_27, "list_skill_{0:D2}")->add<SkillCell>();
  };
  cmnUIUtility::ClearGrid(_grid);
  if (skills.size() > 3) skills.resize(3);
  for (const Skill& skill : skills) add()->SetData(skill);
  if (skills.empty()) add()->SetEmpty();
}

UIStatus_Paged::UIStatus_Paged() {
  _leftBtn.bind(this, "btn_arrow/btn_arrow_l");
  _rightBtn.bind(this, "btn_arrow/btn_arrow_r");
  _pageMarkerGrid.bind(this, "page_list/anchor_pagecount");
  pager_.bind(this, "Scroll View/Grid");
}

// Empties the grids of the pages that are there before their number changes, so no cell of an
// earlier filling is left among the new ones. The cells come back in the order of their index, on
// which the template's fill relies.
std::vector<Ref<SceneObject>> UIStatus_Paged::makeCells(std::uint32_t res_id, const char* name, int perPage,
                                                        int count) {
  const auto gridOf = [&](int page) { return pager_->PageObject(page)->find("Grid")->get<Grid>(); };
  // Rounds up: 11 cells at 5 a page need (11 + 4) / 5 = 3 pages, and no cells need none. perPage
  // must be above zero.
  const int pages = (count + perPage - 1) / perPage;
  for (int page = 0; page < pager_->object()->childCount(); ++page) cmnUIUtility::ClearGrid(gridOf(page));
  pager_->SetMarks({_pageMarkerGrid, _leftBtn, _rightBtn});
  pager_->SetPages(pages);
  _pageMarkerGrid->setActive(pages > 1);
  object()->find("Scroll View")->get<UIScrollViewEx>()->setEnabled(pages > 1);

  std::vector<Ref<SceneObject>> cells;
  for (int index = 0; index < count; ++index) cells.push_back(addCell(gridOf(index / perPage), res_id, name));
  return cells;
}

void UIStatus_Special::Show(std::vector<SkillSet> sets) {
  if (sets.empty()) sets.push_back({"-", SkillSet::Empty});
  UIStatus_Paged::Show<SpecialCell>(Resource::ui_list_29, "list_special_{0:D2}", 5, std::ssize(sets),
                                    [&](SpecialCell& cell, int index) { cell.SetData(sets[index]); });
}

// Leaves _btnLast and _last unbound: the derived screen must bind them before SelectFirstTab or
// Refill, which use them.
UIStatusWindow::UIStatusWindow() {
  _btnStatus.bind(this, "main_window/tab/btn_status");
  _status.bind(this, "main_window/tab_status");
  _btnQel.bind(this, "main_window/tab/btn_qelkeitou_lv");
  _qel.bind(this, "main_window/tab_qel");
  _btnSkill.bind(this, "main_window/tab/btn_skill");
  _skill.bind(this, "main_window/tab_skill");
  _btnSpecial.bind(this, "main_window/tab/btn_tokusei");
  _special.bind(this, "main_window/tab_tokusei");
}

void UIStatusWindow::SelectFirstTab() {
  tabs_.Set({{_btnStatus, _status->object()},
             {_btnQel, _qel->object()},
             {_btnSkill, _skill->object()},
             {_btnSpecial, _special->object()},
             {_btnLast, _last->object()}},
            [this](int) {
              // Whichever paged list the change brings up starts again at its first page.
              if (_special->object()->isActive()) _special->ResetPosition();
              if (_last->object()->isActive()) _last->ResetPosition();
            });
}

// Cells find their children only where they are shown.
void UIStatusWindow::Refill(const std::function<void()>& fill) {
  // In the order of the tabs in SelectFirstTab, because the place in this array is compared with
  // the selected tab's number below.
  const Ref<SceneObject> pages[] = {_status->object(), _qel->object(), _skill->object(), _special->object(),
                                    _last->object()};
  for (const auto& page : pages) page->setActive(true);
  fill();
  for (int tab = 0; const auto& page : pages) page->setActive(tab++ == tabs_.Selected());
}
