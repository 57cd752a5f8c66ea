// A file's bytes without reading them in first: the system fetches what is looked at.
#pragma once
#include <string>
#include <string_view>

class MappedFile {
public:
    explicit MappedFile(const std::string& path);  // throws std::system_error
    MappedFile(const MappedFile&) = delete;
    ~MappedFile();
    std::string_view Bytes() const { return {_data, _size}; }
    // These need not stay in memory; they are fetched again when somebody looks at them.
    static void Forget(std::string_view bytes);

private:
    const char* _data = nullptr;
    std::size_t _size = 0;
};
