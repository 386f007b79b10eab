#include "app/device/DesktopNotices.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <ctime>
#include <future>

#include "engine/base/Bytes.h"
#include "engine/base/Text.h"
#include "engine/data/Cipher.h"

namespace {

// The notifier reads markup in a message, and the session variables in every word.
std::string withoutMarkup(std::string_view text) {
  return replace(replace(replace(text, "&", "&amp;"), "<", "&lt;"), ">", "&gt;");
}
std::string withoutVariables(std::string_view text) { return replace(text, "$", "$$"); }

// As one word of a line for xargs, whatever is in it.
std::string asWord(std::string_view text) {
  std::string word = "\"\"";
  for (const char letter : text) (word += '\\') += letter;
  return word;
}

// The session's programs take their turns beside the game, and after it: xargs runs what it is told line by
// line, and ends once the game has ended and all is done.
class Session {
 public:
  Session(const std::filesystem::path& dataFolder, double patience)
      : name_("adventure-" + toHex(sha1(bytesOf(weakly_canonical(dataFolder).string()))).substr(0, 8) + "-"),
        programs_("setsid --fork xargs -L 1 timeout --foreground --kill-after=1 " +
                  std::to_string(patience)) {}
  Session(const Session&) = delete;
  ~Session() { ::close(wire_); }

  void show(const Device::Notice& notice) {
    const std::string unit = name_ + std::to_string(notice.key);
    // A time of day, since a number of seconds would not pass while the computer sleeps. It is rounded up, as
    // one that has passed before it is set never comes.
    const std::string time = std::to_string(std::time(nullptr) + 1 + notice.seconds);
    stop(unit);
    run("systemd-run --user --collect --unit=" + unit + " --on-calendar=@" + time +
        " --timer-property=AccuracySec=1s --timer-property=PartOf=graphical-session.target"
        " busctl --user --quiet -- call org.freedesktop.Notifications /org/freedesktop/Notifications"
        " org.freedesktop.Notifications Notify susssasa{sv}i ADVENTURE 0 applications-games " +
        asWord(withoutVariables(notice.title)) + " " +
        asWord(withoutVariables(withoutMarkup(notice.message))) + " 0 0 -1");
  }
  void clear() { stop(name_ + "*"); }

 private:
  void stop(const std::string& unit) { run("systemctl --user stop " + unit + ".timer " + unit + ".service"); }

  void run(const std::string& command) {
    const std::string line = command + "\n";
    const auto tell = [&] {
      return ::send(wire_, line.data(), line.size(), MSG_NOSIGNAL | MSG_DONTWAIT) == std::ssize(line);
    };
    if (!tell()) begin(), tell();
  }

  void begin() {
    int ends[2];
    if (::socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) return;
    ::close(std::exchange(wire_, ends[0]));
    // On a busy machine even a start takes longer than a frame.
    begun_ = std::async(std::launch::async, [words = split(programs_, " "), input = ends[1]]() mutable {
      std::vector<char*> arguments;
      for (std::string& word : words) arguments.push_back(word.data());
      arguments.push_back(nullptr);
      posix_spawn_file_actions_t files;
      ::posix_spawn_file_actions_init(&files);
      ::posix_spawn_file_actions_adddup2(&files, input, STDIN_FILENO);
      for (const int output : {STDOUT_FILENO, STDERR_FILENO})
        ::posix_spawn_file_actions_addopen(&files, output, "/dev/null", O_WRONLY, 0);
      ::posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
      pid_t parent;  // ends at once, and xargs goes on
      if (::posix_spawnp(&parent, arguments[0], &files, nullptr, arguments.data(), environ) == 0)
        ::waitpid(parent, nullptr, 0);
      ::posix_spawn_file_actions_destroy(&files);
      ::close(input);
    });
  }

  const std::string name_, programs_;
  int wire_ = -1;
  std::future<void> begun_;  // before the game ends
};

}  // namespace

void DesktopNotices::use(Device& device, double patience) {
  const auto session = std::make_shared<Session>(device.dataFolder, patience);
  device.showNotice = [session](auto& notice) { session->show(notice); };
  device.clearNotices = [session] { session->clear(); };
}
