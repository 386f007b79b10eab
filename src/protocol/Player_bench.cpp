/*
 * Measures how long a large player reply takes to read, once with simdjson's parser alone and once
 * through fromJson into the typed body, so the gap between the two is the cost of mapping. The
 * text comes from playerReply, which sizes the lists and lets fill walk each record's field
 * descriptions. Both benchmarks build it before their timed loop and start the generator from the
 * same number, so they work on the same kind of load.
 */
#include <benchmark/benchmark.h>
#include <simdjson.h>

#include "engine/base/Random.h"
#include "engine/data/Json.h"
#include "protocol/Session.h"

namespace {

// Numbers as they come in the game: most are small.
void fill(const records::Record& record, void* value, Random& chance) {
  // The field loop below covers the record's own members, so inherited ones are reached by
  // recursion. The same address is passed on, which needs the base part to begin where the object
  // does.
  if (record.base) fill(record.base(), value, chance);
  for (const records::Field& field : record) {
    // With below(n) giving 0 to n - 1, about one number in ten is forced to 0; the rest are drawn
    // half from under 100 and half from under 20'000.
    const int number = chance.below(10) ? chance.below(chance.below(2) ? 100 : 20'000) : 0;
    void* to = field.of(value);
    switch (field.type->kind) {
      // The last digit is kept so that the number fits in eight bits: 19'999 becomes 9.
      case records::Kind::UInt8:
        *static_cast<std::uint8_t*>(to) = static_cast<std::uint8_t>(number % 10);
        break;
      case records::Kind::UInt16:
        *static_cast<std::uint16_t*>(to) = static_cast<std::uint16_t>(number);
        break;
      case records::Kind::UInt32:
        *static_cast<std::uint32_t*>(to) = number;
        break;
      // Eleven digits, above the 32-bit limit of 4'294'967'295, so the reader meets truly wide
      // numbers.
      case records::Kind::UInt64:
        *static_cast<std::uint64_t*>(to) = 10'000'000'000 + number;
        break;
      case records::Kind::Text:
        *static_cast<std::string*>(to) = "ネンソウ";
        break;
      // The largest addition, 19'999 seconds, spreads the dates over about five and a half hours.
      case records::Kind::Written:
        *static_cast<DateTime*>(to) = DateTime::fromUnix(1.7e9 + number);
        break;
      // Fields of other kinds keep the values they were constructed with.
      default:
        break;
    }
  }
}

// The reply of somebody who has played for years: about a megabyte.
std::string playerReply() {
  Random chance(1);
  PlayerResultProtocol::BODY body;
  // Makes the optional list present with count default records, then fills them in place. Lists
  // that are not passed to it stay absent.
  const auto own = [&](auto& list, std::size_t count) {
    list.emplace(count);
    for (auto& record : *list) fill(record.record(), &record, chance);
  };
  own(body.u_avatar, 3);
  own(body.u_equip, 900);
  own(body.u_unit, 500);
  own(body.u_spcard, 300);
  own(body.u_skill_block, 350);
  own(body.u_inchip, 1500);
  own(body.u_item, 300);
  own(body.u_code, 300);
  own(body.u_mission, 1000);
  own(body.u_party, 5);
  return toJson(body);
}

void parseOnly(benchmark::State& state) {
  // simdjson may read a little past the end of its input, so the text is held with padding.
  const simdjson::padded_string text(playerReply());
  for (auto _ : state) {
    // Made anew in each turn, so its allocations are part of the measured time. It must outlive
    // the element, which points into it.
    simdjson::dom::parser parser;  // holds the document
    simdjson::dom::element document;
    // get gives an error code, which is zero on success.
    if (parser.parse(text).get(document)) state.SkipWithError("broken");
    benchmark::DoNotOptimize(document);
  }
  state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * text.size()));
  state.counters["bytes"] = static_cast<double>(text.size());
}
BENCHMARK(parseOnly);

void mapToRecords(benchmark::State& state) {
  const std::string text = playerReply();
  for (auto _ : state) {
    // Parsing, mapping and building the body's strings and vectors all fall within the timed part.
    auto body = fromJson<PlayerResultProtocol::BODY>(text);
    if (!body) state.SkipWithError("broken");
    benchmark::DoNotOptimize(body);
  }
  state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * text.size()));
}
BENCHMARK(mapToRecords);

}  // namespace
