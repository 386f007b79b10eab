// A draw's two pages, made from the rows that it is drawn by.
#include "engine/base/Format.h"
#include "server/draws/Draws.h"
#include "server/web/WebPages.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_Unit.h"

namespace server {
namespace {

std::string drawRow(const std::string& heading, const std::string& text) {
  return "<tr><th>" + escaped(heading) + "<td>" + escaped(text) + "\n";
}

std::string promiseText(const DrawStep& step) {
  return formatText("さいごの{0}人は★{1}{2}", step.fixed_num, step.fixed_rarity,
                    step.fixed_rarity < Draw::rarities ? "以上" : "");
}

// ---- the rates

std::string percentText(double chance) { return formatText("{0:F3}%", chance * 100); }

// Each rarity, and below it its companions.
std::string ratesTable(const gdTable& tables, const Draw& draw, int leastRarity) {
  const auto chances = chancesOf(tables, draw, leastRarity);
  std::string html = formatText("<table class=rates id=from{0}>\n", leastRarity);
  for (int rarity = Draw::rarities; rarity > 0; --rarity) {
    double all = 0;
    std::string rows;
    for (const DrawChance& one : chances) {
      if (one.rarity != rarity) continue;
      all += one.chance;
      rows += "<tr><td>" + escaped(known(tables.Unit, one.unit_id).name1) + "<td>" +
              (draw.features(one.unit_id) ? "<b>注目</b>" : "") + "<td class=rate>" +
              percentText(one.chance) + "\n";
    }
    if (all > 0)
      html +=
          formatText("<tr class=rarity><td>★{0}<td><td class=rate>{1}\n", rarity, percentText(all)) + rows;
  }
  return html + "</table>\n";
}

std::string ratesOf(const Call& call, const Draw& draw) {
  std::string html = tag("p", "灯ろう1つごとの確率です。もういるなかまがこたえることもあります。") +
                     tag("h2", "ふつうの灯ろう") + ratesTable(call.tables, draw, 1);
  for (int rarity = 1; rarity <= Draw::rarities; ++rarity) {
    std::string where;
    for (int number = 0; const DrawStep& step : draw.steps) {
      ++number;
      if (!step.fixed_num || step.fixed_rarity != rarity) continue;
      const std::string when = draw.steps.size() > 1 ? formatText("{0}回目の", number) : "";
      where += tag("p", when + "「まとめて」の、" + promiseText(step) + "です。");
    }
    if (!where.empty())
      html += tag("h2", formatText("★{0}をやくそくする灯ろう", rarity)) + where +
              ratesTable(call.tables, draw, rarity);
  }
  return html;
}

// ---- the details

std::string periodText(const Call& call, const Draw& draw) {
  constexpr std::string_view pattern = "yyyy/MM/dd HH:mm";
  if (draw.zinda_id == Draw::tutorial) return "はじめての案内のあいだ";
  if (draw.first_days) return formatText("港についてから{0}日のあいだ", draw.first_days);
  if (draw.week) {
    const Draws& all = call.content<Draws>();
    const DateTime begin = all.beginOf(draw, call.now), end = begin + TimeSpan::days(7);
    return formatText("{0}から{1}まで。{2}週間ごとに、また来ます。", begin.text(pattern), end.text(pattern),
                      all.weeks());
  }
  const std::string from = draw.op_date == DateTime() ? "" : draw.op_date.text(pattern) + "から";
  const std::string to = draw.ed_date == DateTime() ? "" : draw.ed_date.text(pattern) + "まで";
  return from.empty() && to.empty() ? "いつでも" : from + to;
}

std::string drawLimitText(std::uint32_t limit) { return limit ? formatText("{0}回まで", limit) : "何回でも"; }

std::string drawPriceText(const gdTable& tables, const Draw& draw, int price) {
  if (price == 0) return "無料";
  const std::string name =
      draw.costsDiamonds() ? "ダイヤ" : std::string(known(tables.Item, draw.item_id).name);
  return formatText("{0}×{1}", name, price);
}

std::string detailsOf(const Call& call, const Draw& draw) {
  std::string featured;
  for (const std::uint16_t unit_id : draw.pickup_unit_id_list) {
    const auto& unit = known(call.tables.Unit, unit_id);
    featured +=
        formatText("{0}{1}（★{2}）", featured.empty() ? "" : "、", std::string(unit.name1), unit.rarity);
  }
  std::string html =
      "<table>\n" + drawRow("期間", periodText(call, draw)) + drawRow("注目のなかま", featured);
  if (draw.single_flag) html += drawRow("1つうかべる", drawLimitText(draw.max_buy_cnt));
  if (draw.multi_flag) html += drawRow("まとめて（10こ）", drawLimitText(draw.max_buy_cnt_multi));
  html += "</table>\n";
  if (draw.boost_flag) html += tag("p", "注目のなかまは、同じ★の確率の半分を分けあいます。");

  for (int number = 0; const DrawStep& step : draw.steps) {
    html += tag("h2", draw.steps.size() > 1 ? formatText("{0}回目", ++number) : "ねだん") + "<table>\n";
    if (draw.single_flag) html += drawRow("1つうかべる", drawPriceText(call.tables, draw, step.price));
    if (draw.multi_flag) html += drawRow("まとめて", drawPriceText(call.tables, draw, step.price_multi));
    if (step.fixed_num) html += drawRow("やくそく", "「まとめて」の、" + promiseText(step));
    for (const auto& reward : step.bonus)
      html +=
          drawRow("おまけ", formatText("{0}×{1}（プレゼントにとどきます）",
                                       std::string(known(call.tables.Item, reward.value).name), reward.num));
    html += "</table>\n";
  }
  return html;
}

std::optional<Page> drawPage(const Visit& visit, std::string_view ending,
                             std::string (*make)(const Call&, const Draw&)) {
  std::optional<Page> page;
  for (const Draw& draw : visit.content.of<Draws>().draws)
    if (visit.rest == formatText("{0}.html", draw.zinda_id))
      visit.enter([&](Call& call) { page = madePage(draw.name + std::string(ending), make(call, draw)); });
  return page;
}

}  // namespace

SERVES("webview/zinda/rates/") { return drawPage(visit, "の確率", ratesOf); }
SERVES("webview/zinda/detail/") { return drawPage(visit, "", detailsOf); }

}  // namespace server
