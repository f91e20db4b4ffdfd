#pragma once

#include <sys/wait.h>
#include <unistd.h>

#include <functional>
#include <string>

namespace grindle {

// Runs something in a process of its own, as there is one game in each, and tells what it returned.
// Several may run at once. Only while this process has no other threads.
class RunApart {
  public:
    explicit RunApart(const std::function<std::string()>& body) {
        int ends[2];
        if (pipe(ends) != 0) return;
        process_ = fork();
        if (process_ == 0) {
            const std::string text = body();
            _exit(write(ends[1], text.data(), text.size()) == static_cast<ssize_t>(text.size())
                      ? 0
                      : 1);
        }
        close(ends[1]);
        result_ = ends[0];
    }
    RunApart(const RunApart&) = delete;
    RunApart& operator=(const RunApart&) = delete;
    ~RunApart() { close(result_); }

    // Waits for the end of the process.
    std::string Result() const {
        std::string text;
        char part[256];
        for (ssize_t size; (size = read(result_, part, sizeof part)) > 0;) {
            text.append(part, static_cast<size_t>(size));
        }
        waitpid(process_, nullptr, 0);
        return text;
    }

  private:
    pid_t process_ = -1;
    int result_ = -1;
};

}  // namespace grindle
