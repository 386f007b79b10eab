#include "game/status/UIStatusWindow.h"

#include "engine/layout/UIScrollViewEx.h"
#include "game/Screens.h"
#include "ui/list/ValueRows.h"

namespace {

Ref<SceneObject> addCell(Ref<Grid> grid, std::uint32_t res_id, const char* name) {
  const auto cell = cmnUIUtility::CreatePrefab(res_id, grid->object());
  cell->setName(formatText(name, cell->siblingIndex()));
  cell->setLayerOfTree(grid->object()->layer());
  grid->reposition();
  return cell;
}

struct SkillCell : UIBase {
  Ref<UICommonButton> _btn;
  Ref<Picture> _tex;
  Ref<SceneObject> _lock, _unlock, _empty, _label03, _label04;
  Ref<Label> _name, _ruby, _cost, _turn;

  const Bindings& GetInitialData() const override {
    using Self = SkillCell;
    static const Bindings all{
        Bind::add("", &Self::_btn),
        Bind::get("label_01", &Self::_name),
        Bind::get("label_02", &Self::_ruby),
        Bind::get("label_03", &Self::_label03),
        Bind::get("label_04", &Self::_label04),
        Bind::get("label_num_01", &Self::_cost),
        Bind::get("label_num_02", &Self::_turn),
        Bind::below("skill_icon/icon"),
        Bind::get("ic", &Self::_tex),
        Bind::get("ic_lock", &Self::_lock),
        Bind::get("ic_bg_1", &Self::_unlock),
        Bind::get("empty", &Self::_empty),
    };
    return all;
  }

  void SetData(const UIStatus_Skill::Skill& skill) {
    _name->setText(skill.name);
    _ruby->setText(skill.ruby);
    _cost->setText(skill.cost);
    _turn->setText(formatText("{0:F2}", skill.turn / 100.f));
    _empty->setActive(false);
    _lock->setActive(skill.isLocked);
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
  Ref<UICommonButton> _btn;
  Ref<Label> _name;

  const Bindings& GetInitialData() const override {
    static const Bindings all{Bind::add("", &SpecialCell::_btn), Bind::get("label_01", &SpecialCell::_name)};
    return all;
  }

  void SetData(const SkillSet& set) {
    constexpr const char* icons[] = {"skill_icon", "equip_icon", "lock_icon", "empty_icon"};
    object()->find(icons[set.kind])->setActive(true);
    _name->setText(cmnUtilities::StringCutter(set.description, 18));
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

const Bindings& UIStatus_Qel::GetInitialData() const {
  static const Bindings all{Bind::add("left/hex/pos_hex", &UIStatus_Qel::_hex)};
  return all;
}

Ref<Label> UIStatus_Qel::label(int index) const {
  return object()->find(formatText("left/label_status_num_{0:D2}", 4 + index))->get<Label>();
}

void UIStatus_Qel::Show(const QelStatus& levels) {
  for (int index = 0; const int level : {levels.Enhance, levels.Transmute, levels.Emit, levels.Conjure,
                                         levels.Manipulate, levels.Special})
    label(index++)->setText(std::to_string(std::min(level, 99)));
  _hex->UpdateInfoHex(levels);
}

void UIStatus_Qel::ShowInstead(const std::string& text) {
  for (int index = 0; index < 6; ++index) label(index)->setText(text);
  _hex->UpdateInfoHex({UIAvatarTopQelHex::Hidden});
}

const Bindings& UIStatus_Skill::GetInitialData() const {
  static const Bindings all{Bind::get("Grid", &UIStatus_Skill::_grid)};
  return all;
}

void UIStatus_Skill::Show(std::vector<Skill> skills) {
  const auto add = [&] {
    return addCell(_grid, Resource::ui_list_27, "list_skill_{0:D2}")->add<SkillCell>();
  };
  cmnUIUtility::ClearGrid(_grid);
  if (skills.size() > 3) skills.resize(3);
  for (const Skill& skill : skills) add()->SetData(skill);
  if (skills.empty()) add()->SetEmpty();
}

const Bindings& UIStatus_Paged::GetInitialData() const {
  using Self = UIStatus_Paged;
  static const Bindings all{
      Bind::add("btn_arrow/btn_arrow_l", &Self::_leftBtn),
      Bind::add("btn_arrow/btn_arrow_r", &Self::_rightBtn),
      Bind::get("page_list/anchor_pagecount", &Self::_pageMarkerGrid),
      Bind::add("Scroll View/Grid", &Self::pager_),
  };
  return all;
}

std::vector<Ref<SceneObject>> UIStatus_Paged::makeCells(std::uint32_t res_id, const char* name, int perPage,
                                                        int count) {
  const auto gridOf = [&](int page) { return pager_->PageObject(page)->find("Grid")->get<Grid>(); };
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

Bindings UIStatusWindow::Pages(const std::string& lastTab, const std::string& lastPage) {
  using Self = UIStatusWindow;
  return {
      Bind::add("tab/btn_status", &Self::_btnStatus),    Bind::add("tab_status", &Self::_status),
      Bind::add("tab/btn_qelkeitou_lv", &Self::_btnQel), Bind::add("tab_qel", &Self::_qel),
      Bind::add("tab/btn_skill", &Self::_btnSkill),      Bind::add("tab_skill", &Self::_skill),
      Bind::add("tab/btn_tokusei", &Self::_btnSpecial),  Bind::add("tab_tokusei", &Self::_special),
      Bind::add("tab/" + lastTab, &Self::_btnLast),      Bind::add(lastPage, &Self::_last),
  };
}

void UIStatusWindow::SelectFirstTab() {
  tabs_.Set({{_btnStatus, _status->object()},
             {_btnQel, _qel->object()},
             {_btnSkill, _skill->object()},
             {_btnSpecial, _special->object()},
             {_btnLast, _last->object()}},
            [this](int) {
              if (_special->object()->isActive()) _special->ResetPosition();
              if (_last->object()->isActive()) _last->ResetPosition();
            });
}

// Cells find their children only where they are shown.
void UIStatusWindow::Refill(const std::function<void()>& fill) {
  const Ref<SceneObject> pages[] = {_status->object(), _qel->object(), _skill->object(), _special->object(),
                                    _last->object()};
  for (const auto& page : pages) page->setActive(true);
  fill();
  for (int tab = 0; const auto& page : pages) page->setActive(tab++ == tabs_.Selected());
}
