/*
 * Reads content files for jobs and runs programs for them. Sources::read() turns a missing file
 * into a Mistake, while Job::run() starts a program in the job's scratch folder and waits for it.
 * Output and errors go to files there and are read after the end, so a talkative program can't
 * block on a full pipe.
 */
#include "tools/pack/Job.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/base/Files.h"

namespace pack {

std::string stemOf(std::string_view file) { return std::filesystem::path(file).stem(); }

std::string Sources::read(const std::string& file) {
  auto text = readIfThere(file);
  if (!text) throw Mistake{file, 0, "there is no such file"};
  return std::move(*text);
}

Job::Ran Job::run(const std::vector<std::string>& command) {
  const std::filesystem::path folder = scratch();
  std::vector<char*> arguments;
  for (const std::string& word : command) arguments.push_back(const_cast<char*>(word.c_str()));
  arguments.push_back(nullptr);

  posix_spawn_file_actions_t first;
  posix_spawn_file_actions_init(&first);
  posix_spawn_file_actions_addchdir_np(&first, folder.c_str());
  posix_spawn_file_actions_addopen(&first, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
  posix_spawn_file_actions_addopen(&first, STDOUT_FILENO, ".output", O_WRONLY | O_CREAT | O_TRUNC, 0600);
  posix_spawn_file_actions_addopen(&first, STDERR_FILENO, ".errors", O_WRONLY | O_CREAT | O_TRUNC, 0600);
  pid_t process = 0;
  const int refused = posix_spawnp(&process, arguments[0], &first, nullptr, arguments.data(), environ);
  posix_spawn_file_actions_destroy(&first);
  // posix_spawnp returns the error's number itself, so errno isn't asked.
  if (refused) throw std::system_error(refused, std::generic_category(), "cannot start " + command[0]);

  int status = 0;
  while (::waitpid(process, &status, 0) < 0 && errno == EINTR) continue;
  // A program that a signal ends gives 128 plus the signal's number, as in a shell: 137 for
  // SIGKILL, which is 9.
  return {WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status),
          readText(folder / ".output").value_or(""), readText(folder / ".errors").value_or("")};
}

}  // namespace pack
