#include "localserver/http/IncomingFile.h"

#include <filesystem>
#include <system_error>

#include "engine/services/Files.h"

IncomingFile::IncomingFile(const std::string& beside)
    : _path(Files::TemporaryBeside(beside)), _file(_path, std::ios::binary) {}

IncomingFile::~IncomingFile() {
    std::error_code ignored;
    std::filesystem::remove(_path, ignored);
}

void IncomingFile::MoveTo(const std::string& path) {
    _file.close();
    if (!_file) throw std::system_error(std::make_error_code(std::errc::no_space_on_device), path);
    Files::Publish(_path, path);
}
