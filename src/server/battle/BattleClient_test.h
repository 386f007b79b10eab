/*
 * Plays a client's side of an online battle for tests: hear takes each message, records it, feeds
 * the engine and replies. The battle's state comes from a download, a work image or the decks of
 * an arena battle, and the engine then follows the commands and turns it hears. In the arena,
 * takeTurn only prepares the next report, and playTurn sends it when the caller asks. Subclasses
 * supply the transport through sendText.
 */
#pragma once
#include <functional>
#include <map>

#include "engine/data/Cipher.h"
#include "engine/data/Rijndael.h"
#include "entities/Deck.h"
#include "gvg/BattleEngine.h"
#include "gvg/MissionInfo.h"
#include "gvg/formats/WorkImage.h"
#include "protocol/GuildBattle.h"

// A client of online battles without a screen. It has an engine of its own, enters when it is asked to, and
// answers every turn. Battles_test.h connects it to the hall, LinkedClient_test.h to a socket.
class BattleClient {
 public:
  using Turn = btl::CPacket_pvp_c2s_turn;

  BattleClient(std::shared_ptr<const gvg::Master> master, std::uint64_t player_id)
      : engine(std::move(master)), id(static_cast<std::int64_t>(player_id)) {}
  virtual ~BattleClient() = default;

  gvg::Engine engine;
  const std::int64_t id;  // of the player, and of their avatar
  bool answers = true;    // off: it only listens
  bool closed = false;    // by the server

  // The download that a guild battle's start has named.
  void loadContext(const GuildBtlStartResultProtocol::BODY& start, const std::string& download) {
    // Base64 outside, Rijndael inside. Key and vector come from the start packet, so a download
    // must be paired with its own start.
    const Bytes plain =
        *decipherRijndael(*fromBase64(download), bytesOf(start.context_key), bytesOf(start.context_iv));
    const std::string_view text = textOf(plain);
    const auto context = std::make_unique<btl::SBattleContext>();
    // Decryption can leave padding after the JSON, so the text is cut behind its last brace. With
    // no brace, rfind gives npos, npos + 1 is 0, and an empty text is read.
    if (!json::read(text.substr(0, text.rfind('}') + 1), records::typeOf<btl::SBattleContext>, context.get())
             .empty() ||
        !engine.setContext(*context))
      throw std::runtime_error("the context can't be read");
  }

  virtual void sendText(const std::string& text) = 0;
  void send(const auto& packet) { sendText(btl::packetText(packet)); }
  // Stamped with the engine's turn at the moment of the call, so the engine must stand at the turn
  // that the command is meant for.
  void command(std::int64_t source, btl::EBattleCommandID command, std::int64_t target = 0) {
    send(btl::CPacket_c2s_addCommand(source, context().turn, static_cast<int>(command), target));
  }

  const btl::SBattleContext& context() const { return engine.context(0); }
  // Call it only once a context with this player's avatar is set, as the result of find is
  // dereferenced at once.
  int team() const { return context().find(id)->team(); }

  // ---- what it has heard
  std::vector<std::string> types;  // a recovery frame is an "image"
  std::size_t count(std::string_view type) const { return std::ranges::count(types, type); }
  template <class Packet>
  std::vector<Packet> heard() const {
    std::vector<Packet> packets;
    for (std::size_t i = 0; i < types.size(); ++i)
      if (types[i] == Packet::type) packets.push_back(*fromJson<Packet>(texts_[i]));
    return packets;
  }
  // With no such packet heard, size() - 1 wraps to the largest size_t and at throws
  // std::out_of_range.
  template <class Packet>
  Packet last() const {
    const auto all = heard<Packet>();
    return all.at(all.size() - 1);
  }
  const std::string& lastText() const { return texts_.at(texts_.size() - 1); }
  // Both lists go together, because heard pairs them by index. The engine keeps its battle.
  void forget() { types.clear(), texts_.clear(); }

  void hear(std::string_view message) {
    using namespace btl;
    // A packet may follow the image in the same message; takeImage cuts the image off and the rest
    // is handled as usual. If the image can't be taken, the whole message is dropped unrecorded.
    if (message.starts_with(gvg::workImageMagic) && !takeImage(message)) return;
    const auto header =
        message.empty() ? CPacketCommonHeader{"image"} : fromJson<CPacketCommonHeader>(message);
    // The type is copied because types may reallocate if a reply brings on another hear before
    // send returns.
    const std::string type = types.emplace_back(header ? header->type.value_or("") : "");
    texts_.emplace_back(message);

    if (type == PacketType::linkClosed || type == PacketType::linkFailed) closed = true;
    if (type == PacketType::prepare && answers) send(CPacket_c2s_enter{});
    // Commands reach the engine even with answers off, so a client that only listens stays in
    // step.
    if (type == CPacket_s2c_notifyCommand::type) {
      const auto [source, target, number] = *fromJson<CPacket_s2c_notifyCommand>(message)->battle_command;
      SBattleCommand command{source, target, static_cast<EBattleCommandID>(number)};
      engine.addCommand(command);
    }
    if (type == CPacket_s2c_syncAction::type) {
      // The turn is played before the hash is taken, as the reply reports the state after it.
      engine.executeTurn();
      if (answers)
        send(CPacket_c2s_syncAction{fromJson<CPacket_s2c_syncAction>(message)->turn, engine.hash(0)});
    }
    if (type == CPacket_pvp_s2c_ready::type) takeDecks(*fromJson<CPacket_pvp_s2c_ready>(message));
    if (type == CPacket_pvp_s2c_turn::type) takeTurn(fromJson<CPacket_pvp_s2c_turn>(message)->red_turn);
  }

  // ---- the arena, where clients set the pace
  Turn next{Turn::countDownStart};
  // Gives the commands of the AI for its side, and reports the exchange that is next.
  void playTurn(std::size_t mostCommands = btl::maxCommands) {
    // The AI is tried out on the engine itself, so the state is saved first.
    const auto before = std::make_unique<btl::SBattleContext>(context());
    std::vector<btl::SBattleCommand> wishes;
    for (const btl::SBattleAvatar& fighter : before->fighters()) engine.setAutoMode(fighter.id(), true);
    // Each wish is added to the engine before the next is asked for; at turn 0 none is. The loop
    // stops one above maxCommands, so a caller with a higher mostCommands can exceed the limit by
    // one.
    while (auto wish = before->turn ? engine.askAI(1000, team(), 0) : std::nullopt)
      if (engine.addCommand(wishes.emplace_back(*wish)); wishes.size() > btl::maxCommands) break;
    // Takes back the auto modes and the tried commands. The real ones enter through hear, when the
    // server notifies them.
    engine.setContext(*before);
    for (const auto& wish : wishes | std::views::take(mostCommands)) command(wish.avatar_id, wish.cmd_id);
    send(next);
  }

 private:
  // Leaves what follows the image.
  bool takeImage(std::string_view& message) {
    std::uint32_t packed = 0;
    // The length of the packed part is read from 4 bytes at offset 12. If it is 500, the image is
    // the frame and 500 bytes more. A message shorter than the frame leaves it at 0 and is taken
    // whole.
    if (message.size() >= gvg::workImageFrame) message.copy(reinterpret_cast<char*>(&packed), 4, 12);
    const std::string_view image = message.substr(0, gvg::workImageFrame + packed);
    const auto expanded = std::make_unique<btl::SBattleContext>(context());
    message.remove_prefix(image.size());
    // The expansion works on a copy, so a failure there leaves the engine's context as it was.
    return gvg::expandWork(bytesOf(image), *expanded) && engine.setContext(*expanded);
  }
  void takeDecks(const btl::CPacket_pvp_s2c_ready& packet) {
    const auto battle = std::make_unique<btl::SBattleContext>();
    gvg::initialize(*battle, btl::arenaMission);
    battle->rSeed = packet.seed.value();
    // Red goes first whichever side this client plays, so both clients add the fighters in the
    // same order and their hashes can agree.
    for (const btl::CDeck* deck : {&packet.red_deck, &packet.blue_deck}) {
      const auto fighters = btl::fightersOf(*deck);
      for (const btl::SBattleAvatar& fighter : *fighters) gvg::addFighter(*battle, fighter);
    }
    engine.setContext(*battle);
    // Works on the engine's own context, so the battle must be set before.
    engine.applyPassives();
  }
  void takeTurn(int turn) {
    // Below 0 no exchange is played, and the next report carries 0 as its hash.
    if (turn >= 0) engine.executeTurn();
    // The turn is read after executeTurn, so the report names the one that the engine has now
    // reached.
    next = {turn == Turn::countDownStart ? Turn::battleStart : context().turn,
            turn >= 0 ? engine.hash(0) : 0};
  }

  // Runs parallel to types. An image is cut off before the text is stored, so a lone image leaves
  // an empty entry.
  std::vector<std::string> texts_;
};
