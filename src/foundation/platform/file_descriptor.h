#pragma once

#include <unistd.h>

#include <utility>

namespace grindle {

// An open file or socket, closed with its owner.
class FileDescriptor {
  public:
    FileDescriptor() = default;
    // Takes what the system returned; a negative number means that there is none.
    explicit FileDescriptor(int number) : number_(number) {}
    FileDescriptor(FileDescriptor&& other) noexcept : number_(std::exchange(other.number_, -1)) {}
    FileDescriptor& operator=(FileDescriptor other) noexcept {
        std::swap(number_, other.number_);
        return *this;
    }
    ~FileDescriptor() {
        if (number_ >= 0) close(number_);
    }

    explicit operator bool() const { return number_ >= 0; }
    int Number() const { return number_; }

  private:
    int number_ = -1;
};

}  // namespace grindle
