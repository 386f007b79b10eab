#pragma once
#include "protocol/Endpoint.h"
#include "server/RecordShape.h"

// How a feature names what it does. Each line is followed by a function's body, which has `call`; those of
// an endpoint (protocol/Endpoint.h) also have its XRequestBody `sent` and the `body` of its reply.
//
//   ANSWER(PlayerName) { call.player.player_name = sent.player_name; }

#define ANSWER(name) ANSWERING(answer, name, Answer)
// Adds to the answer of another feature, after it: `ALSO(BaseInterval) { body.news_count = …; }`
#define ALSO(name) ANSWERING(also, name, Also)
// Comes before the answer, which it may refuse: `BEFORE(GuildEdit) { require(…); }`
#define BEFORE(name) ANSWERING(before, name, Before)
// What a player gets from the feature at the registration.
#define ON_NEW_PLAYER WELCOMING(__COUNTER__)

// The number keeps the names apart where a folder's files are compiled as one.
#define WELCOMING(number) WELCOMING_AS(number)
#define WELCOMING_AS(number)                                                                            \
  static void onNewPlayer##number(::server::Call& call);                                                \
  [[maybe_unused]] static const bool isWelcomeKnown##number =                                           \
      ::server::answering::add(::server::answering::welcomes(), {__FILE_NAME__, &onNewPlayer##number}); \
  static void onNewPlayer##number(::server::Call& call)

#define ANSWERING(prefix, name, how)                                                                \
  static void prefix##name(::server::Call&, const name##RequestBody&, name##ResultProtocol::BODY&); \
  [[maybe_unused]] static const bool prefix##name##IsKnown = ::server::answering::add(              \
      ::server::answering::steps(),                                                                 \
      {__FILE_NAME__, #name, ::endpoints::name, ::server::answering::Step::how,                     \
       &::server::shapeOf<name##RequestBody>, &::server::shapeOf<name##ResultProtocol::BODY>,       \
       [](::server::Call& c, const void* s, void* b) {                                              \
         prefix##name(c, *static_cast<const name##RequestBody*>(s),                                 \
                      *static_cast<name##ResultProtocol::BODY*>(b));                                \
       }});                                                                                         \
  static void prefix##name([[maybe_unused]] ::server::Call& call,                                   \
                           [[maybe_unused]] const name##RequestBody& sent,                          \
                           [[maybe_unused]] name##ResultProtocol::BODY& body)

namespace server {
struct Call;
}

namespace server::answering {

struct Step {
  std::string_view key, endpoint;
  Endpoint where;
  enum How { Answer, Also, Before } how;
  const Shape *sent, *body;
  void (*run)(Call& call, const void* sent, void* body);
};
struct Welcome {
  std::string_view key;
  void (*run)(Call& call);
};
struct Told {
  std::string_view key;  // the record's kind
  const Shape* shape;
};
std::vector<Step>& steps();
std::vector<Welcome>& welcomes();
std::vector<Told>& toldRecords();

// They stand in the order of their keys, mostly the names of their files, however the program was linked.
template <class T>
bool add(std::vector<T>& all, const std::type_identity_t<T>& one) {
  all.insert(std::ranges::upper_bound(all, one.key, {}, &T::key), one);
  return true;
}

// Every record that some code keeps of a player is known before the program begins.
template <class T>
inline const bool told = add(toldRecords(), {T::kind, &shapeOf<T>});

}  // namespace server::answering
