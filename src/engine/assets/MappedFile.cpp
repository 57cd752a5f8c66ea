/*
 * Maps a whole file for reading and unmaps it on destruction; parts already used can be dropped
 * from memory meanwhile.
 */
#include "engine/assets/MappedFile.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <system_error>

MappedFile::MappedFile(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat status{};
    void* data = nullptr;
    int failure = file < 0 || fstat(file, &status) != 0 ? errno : 0;
    // mmap refuses a length of zero, so an empty file keeps a null pointer.
    if (!failure && status.st_size > 0) {
        data = mmap(nullptr, std::size_t(status.st_size), PROT_READ, MAP_PRIVATE, file, 0);
        if (data == MAP_FAILED) failure = errno;
    }
    // The mapping outlasts the descriptor. errno was saved above because close may change it.
    if (file >= 0) close(file);
    if (failure) throw std::system_error(failure, std::generic_category(), path);
    _data = static_cast<const char*>(data);
    _size = std::size_t(status.st_size);
}

void MappedFile::Forget(std::string_view bytes) {
    const auto page = std::uintptr_t(sysconf(_SC_PAGESIZE)), start = std::uintptr_t(bytes.data());
    // Rounds inwards, to spare neighbours on shared pages: with pages of 4096, addresses 5000 to
    // 13000 give 8192 to 12288.
    const std::uintptr_t first = (start + page - 1) / page * page, end = (start + bytes.size()) / page * page;
    if (first < end) madvise(reinterpret_cast<void*>(first), end - first, MADV_DONTNEED);
}

MappedFile::~MappedFile() {
    if (_data) munmap(const_cast<char*>(_data), _size);
}
