// A draw's two pages, made from the rows that it is drawn by.
#include "server/Texts.h"
#include "server/draws/Draws.h"
#include "server/web/WebPages.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_Unit.h"

namespace server {
namespace {

// Both texts are escaped here, so callers hand over plain text and mustn't escape it first. The
// cells and the row have no end tags, which HTML allows inside a table.
std::string drawRow(const std::string& heading, const std::string& text) {
  return "<tr><th>" + escaped(heading) + "<td>" + escaped(text) + "\n";
}

// Nothing stands above the highest rarity, so a promise of it takes another text. With rarities at
// 5, a fixed_rarity of 4 takes ZINDU_PROMISE_LEAST, and 5 takes ZINDU_PROMISE_LAST.
std::string promiseText(const gdTable& tables, const DrawStep& step) {
  const int text = step.fixed_rarity < Draw::rarities ? Text::ZINDU_PROMISE_LEAST : Text::ZINDU_PROMISE_LAST;
  return say(tables, text, step.fixed_num, step.fixed_rarity);
}

// ---- the rates

std::string percentText(double chance) { return formatText("{0:F3}%", chance * 100); }

// Each rarity, and below it its companions.
std::string ratesTable(const gdTable& tables, const Draw& draw, int leastRarity) {
  // The chances are already scaled for leastRarity, so the percentages of each table add up to 100
  // apart from rounding.
  const auto chances = chancesOf(tables, draw, leastRarity);
  std::string html = formatText("<table class=rates id=from{0}>\n", leastRarity);
  for (int rarity = Draw::rarities; rarity > 0; --rarity) {
    // The rows are gathered before they are written, because the heading above them shows their
    // sum.
    double all = 0;
    std::string rows;
    for (const DrawChance& one : chances) {
      if (one.rarity != rarity) continue;
      all += one.chance;
      rows += "<tr><td>" + escaped(known(tables.Unit, one.unit_id).name1) + "<td>" +
              (draw.features(one.unit_id) ? "<b>" + say(tables, Text::ZINDU_RATES_FEATURED) + "</b>" : "") +
              "<td class=rate>" + percentText(one.chance) + "\n";
    }
    // A rarity below leastRarity, or one with a weight of 0, has no chances and so gets no heading
    // either.
    if (all > 0)
      html +=
          formatText("<tr class=rarity><td>★{0}<td><td class=rate>{1}\n", rarity, percentText(all)) + rows;
  }
  return html + "</table>\n";
}

// After the usual table comes one more for each rarity that some step promises. Steps that promise
// the same rarity share a table, since their chances depend on the draw and that rarity alone.
Page ratesOf(const Call& call, const Draw& draw) {
  const gdTable& tables = call.tables;
  std::string html = tag("p", say(tables, Text::ZINDU_RATES_NOTE)) +
                     tag("h2", say(tables, Text::ZINDU_RATES_USUAL)) + ratesTable(tables, draw, 1);
  for (int rarity = 1; rarity <= Draw::rarities; ++rarity) {
    std::string where;
    for (int number = 0; const DrawStep& step : draw.steps) {
      // Counted before the check below, so that the number is the step's place in the draw, even
      // when earlier steps promise nothing.
      ++number;
      if (!step.fixed_num || step.fixed_rarity != rarity) continue;
      const int text = draw.steps.size() > 1 ? Text::ZINDU_RATES_PROMISE_STEP : Text::ZINDU_RATES_PROMISE;
      where += tag("p", say(tables, text, promiseText(tables, step), number));
    }
    if (!where.empty())
      html += tag("h2", say(tables, Text::ZINDU_RATES_PROMISED, rarity)) + where +
              ratesTable(tables, draw, rarity);
  }
  return madePage(say(tables, Text::ZINDU_RATES_TITLE, draw.name), html);
}

// ---- the details

std::string periodText(const Call& call, const Draw& draw) {
  // The first case that applies decides: the tutorial, then the days after arrival, then the
  // weekly turn. The draw's own dates are shown only when none of these holds.
  constexpr std::string_view pattern = "yyyy/MM/dd HH:mm";
  const gdTable& tables = call.tables;
  if (draw.zinda_id == Draw::tutorial) return say(tables, Text::ZINDU_PERIOD_TUTORIAL);
  if (draw.first_days) return say(tables, Text::ZINDU_PERIOD_ARRIVAL, draw.first_days);
  if (draw.week) {
    const Draws& all = call.content<Draws>();
    // The turn may still lie ahead, as beginOf gives the next one when the draw isn't on now. It
    // ends seven days after it begins.
    const DateTime begin = all.beginOf(draw, call.now), end = begin + TimeSpan::days(7);
    return say(tables, Text::ZINDU_PERIOD_WEEK, begin.text(pattern), end.text(pattern), all.weeks());
  }
  std::string period;
  // A default DateTime stands for a missing bound. Either bound may be missing, and without both
  // the draw is shown as always open.
  if (draw.op_date != DateTime()) period += say(tables, Text::ZINDU_PERIOD_FROM, draw.op_date.text(pattern));
  if (draw.ed_date != DateTime()) period += say(tables, Text::ZINDU_PERIOD_TO, draw.ed_date.text(pattern));
  return period.empty() ? say(tables, Text::ZINDU_PERIOD_ALWAYS) : period;
}

// A limit of 0 means that there is none.
std::string drawLimitText(const gdTable& tables, std::uint32_t limit) {
  return limit ? say(tables, Text::ZINDU_LIMIT, limit) : say(tables, Text::ZINDU_LIMIT_NONE);
}

// A price of 0 returns before the name of the currency is looked up.
std::string drawPriceText(const gdTable& tables, const Draw& draw, int price) {
  if (price == 0) return say(tables, Text::ZINDU_PRICE_FREE);
  const std::string name = draw.costsDiamonds() ? say(tables, Text::ITEM_Stone)
                                                : std::string(known(tables.Item, draw.item_id).name);
  return formatText("{0}×{1}", name, price);
}

Page detailsOf(const Call& call, const Draw& draw) {
  const gdTable& tables = call.tables;
  std::string featured;
  for (const std::uint16_t unit_id : draw.pickup_unit_id_list) {
    const auto& unit = known(tables.Unit, unit_id);
    // The separator is left out before the first companion, when the text is still empty.
    featured +=
        formatText("{0}{1}（★{2}）", featured.empty() ? "" : "、", std::string(unit.name1), unit.rarity);
  }
  const std::string single = say(tables, Text::BUTTON_ZINDU_ONE);
  std::string html = "<table>\n" + drawRow(say(tables, Text::ZINDU_PERIOD), periodText(call, draw)) +
                     drawRow(say(tables, Text::ZINDU_FEATURED), featured);
  if (draw.single_flag) html += drawRow(single, drawLimitText(tables, draw.max_buy_cnt));
  if (draw.multi_flag)
    html += drawRow(say(tables, Text::ZINDU_MULTI_TEN), drawLimitText(tables, draw.max_buy_cnt_multi));
  html += "</table>\n";
  if (draw.boost_flag) html += tag("p", say(tables, Text::ZINDU_FEATURED_NOTE));

  for (int number = 0; const DrawStep& step : draw.steps) {
    const int heading = draw.steps.size() > 1 ? Text::ZINDU_PRICE_STEP : Text::ZINDU_PRICE;
    // The number is raised here, once for each step, so headings count from 1. It is passed even
    // when a lone step takes the heading without a step.
    html += tag("h2", say(tables, heading, ++number)) + "<table>\n";
    if (draw.single_flag) html += drawRow(single, drawPriceText(tables, draw, step.price));
    if (draw.multi_flag)
      html += drawRow(say(tables, Text::ZINDU_MULTI), drawPriceText(tables, draw, step.price_multi));
    // Without a fixed_num the step promises nothing, whatever its fixed_rarity says.
    if (step.fixed_num)
      html += drawRow(say(tables, Text::ZINDU_PROMISE),
                      say(tables, Text::ZINDU_PROMISE_MULTI, promiseText(tables, step)));
    for (const auto& reward : step.bonus)
      html += drawRow(say(tables, Text::ZINDU_BONUS),
                      say(tables, Text::ZINDU_BONUS_ITEM, known(tables.Item, reward.value).name, reward.num));
    html += "</table>\n";
  }
  return madePage(draw.name, html);
}

// The rest of the path must be the draw's number and ".html", so draw 2 answers to "2.html". The
// page is made inside enter, which supplies the Call that both makers need. The result stays empty
// when no draw has that number.
std::optional<Page> drawPage(const Visit& visit, Page (*make)(const Call&, const Draw&)) {
  std::optional<Page> page;
  for (const Draw& draw : visit.content.of<Draws>().draws)
    if (visit.rest == formatText("{0}.html", draw.zinda_id))
      visit.enter([&](Call& call) { page = make(call, draw); });
  return page;
}

}  // namespace

SERVES("webview/zinda/rates/") { return drawPage(visit, ratesOf); }
SERVES("webview/zinda/detail/") { return drawPage(visit, detailsOf); }

}  // namespace server
