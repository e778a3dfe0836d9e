/*
 * Stores and reads back one text file through plain system calls. `write` uses none that allocate,
 * so it can run in a signal handler, while `read` builds a string.
 */
#include "crashDumper/CCFileDumpper.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstring>

namespace game {

bool CCFileDumpper::isFileExist() const { return access(m_path.c_str(), F_OK) == 0; }
bool CCFileDumpper::deleteFile() const { return unlink(m_path.c_str()) == 0; }

bool CCFileDumpper::write(const char* text) const {
    int file = open(m_path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) return false;
    std::size_t left = std::strlen(text);
    // One call may accept only part of the text, so the loop continues at the first unwritten
    // byte. An error leaves `left` above 0.
    for (ssize_t count; left > 0 && (count = ::write(file, text, left)) > 0; text += count) left -= static_cast<std::size_t>(count);
    return close(file) == 0 && left == 0;
}

std::string CCFileDumpper::read() const {
    std::string text;
    int file = open(m_path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return text;
    char block[4096];
    for (ssize_t count; (count = ::read(file, block, sizeof block)) > 0;) text.append(block, static_cast<std::size_t>(count));
    close(file);
    return text;
}

}
