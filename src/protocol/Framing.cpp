/*
 * Speaks the WebSocket protocol over plain byte strings, with wslay doing the framing and no
 * socket in sight. Received bytes are lent to wslay through State::input, and its callbacks sort
 * finished frames into messages, pongs or a close. Outgoing frames are written at once into a
 * buffer, which the caller fetches with output(). The last two functions make the keys of the
 * opening handshake.
 */
#include "protocol/Framing.h"

#include <wslay/wslay.h>

#include <random>

#include "engine/data/Cipher.h"
#include "protocol/BattlePackets.h"

namespace {

void fillByChance(std::span<std::uint8_t> bytes) {
  thread_local std::random_device chance;
  for (std::uint8_t& byte : bytes) byte = static_cast<std::uint8_t>(chance());
}

}  // namespace

// The context keeps this object's address for its callbacks, so the object must not move while the
// context lives.
struct Framing::State {
  wslay_event_context_ptr context = nullptr;
  std::string_view input;
  std::vector<std::string> messages;
  std::string output, answers;
  // Null until writeTo sets it, and write dereferences it, so wslay_event_send must be called
  // through writeTo.
  std::string* writingTo = nullptr;
  int pongs = 0;
  std::optional<Close> closed;
  bool broken = false;

  void writeTo(std::string& buffer) {
    writingTo = &buffer;
    broken |= wslay_event_send(context) != 0;
  }
  void queue(std::uint8_t opcode, std::string_view message) {
    const wslay_event_msg frame{opcode, bytesOf(message).data(), message.size()};
    if (wslay_event_queue_msg(context, &frame) == 0) writeTo(output);
  }

  // With 10 bytes waiting and room for 4, successive calls give 4, 4 and 2.
  static ssize_t read(wslay_event_context_ptr context, std::uint8_t* to, std::size_t most, int, void* self) {
    std::string_view& input = static_cast<State*>(self)->input;
    const std::size_t count = input.copy(reinterpret_cast<char*>(to), most);
    input.remove_prefix(count);
    if (count) return static_cast<ssize_t>(count);
    // Says that more may come later, so wslay keeps a half-received frame for the next receive().
    wslay_event_set_error(context, WSLAY_ERR_WOULDBLOCK);
    return -1;
  }
  static ssize_t write(wslay_event_context_ptr, const std::uint8_t* from, std::size_t count, int,
                       void* self) {
    *static_cast<State*>(self)->writingTo += textOf({from, count});
    return static_cast<ssize_t>(count);
  }
  static int mask(wslay_event_context_ptr, std::uint8_t* to, std::size_t count, void*) {
    fillByChance({to, count});
    return 0;
  }
  static void take(wslay_event_context_ptr, const wslay_event_on_msg_recv_arg* frame, void* self) {
    State& state = *static_cast<State*>(self);
    const std::string_view text = textOf({frame->msg, frame->msg_length});
    if (frame->opcode == WSLAY_BINARY_FRAME) state.messages.emplace_back(text);
    if (frame->opcode == WSLAY_PONG) ++state.pongs;
    // A close frame's body starts with a two-byte status code, then the reason. The body may be
    // empty, and substr(2) would then throw.
    if (frame->opcode == WSLAY_CONNECTION_CLOSE)
      state.closed = {frame->status_code, std::string(text.substr(std::min<std::size_t>(2, text.size())))};
  }
};

Framing::Framing(End end) : state_(std::make_unique<State>()) {
  const wslay_event_callbacks callbacks{.recv_callback = &State::read,
                                        .send_callback = &State::write,
                                        .genmask_callback = &State::mask,
                                        .on_msg_recv_callback = &State::take};
  const auto init = end == Client ? &wslay_event_context_client_init : &wslay_event_context_server_init;
  if (init(&state_->context, &callbacks, state_.get()) != 0) throw std::bad_alloc();
  wslay_event_config_set_max_recv_msg_length(state_->context, btl::longestPacket);
}

Framing::~Framing() { wslay_event_context_free(state_->context); }

std::vector<std::string> Framing::receive(std::string_view bytes) {
  State& state = *state_;
  state.input = bytes;
  state.broken |= wslay_event_recv(state.context) != 0;
  // After a protocol error, such as a message over the limit, wslay stops reading yet reports
  // success. A peer's close also ends reading, but closedByPeer() tells of that.
  state.broken |= !wslay_event_want_read(state.context) && !state.closed;
  // Sends the pongs and close replies that wslay queued while reading.
  state.writeTo(state.answers);
  return std::exchange(state.messages, {});
}

void Framing::send(std::string_view message) { state_->queue(WSLAY_BINARY_FRAME, message); }

void Framing::ping() { state_->queue(WSLAY_PING, {}); }

void Framing::close(std::uint16_t code) {
  if (wslay_event_queue_close(state_->context, code, nullptr, 0) == 0) state_->writeTo(state_->answers);
}

// Answers go behind what is still waiting. The caller gets the buffer itself, and bytes stay in it
// until removed.
std::string& Framing::output() { return state_->output += std::exchange(state_->answers, {}); }

int Framing::pongs() const { return state_->pongs; }

const std::optional<Framing::Close>& Framing::closedByPeer() const { return state_->closed; }

bool Framing::isBroken() const { return state_->broken; }

// 16 random bytes give 24 characters of Base64.
std::string Framing::newKey() {
  std::array<std::uint8_t, 16> key;
  fillByChance(key);
  return toBase64(key);
}

// Hashes the key as text, not the bytes it encodes, followed by the WebSocket standard's fixed
// GUID.
std::string Framing::acceptanceOf(std::string_view key) {
  return toBase64(sha1(bytesOf(std::string(key) + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11")));
}
