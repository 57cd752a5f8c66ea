// A request's body that goes to the disk as it arrives. What nobody takes over goes with it.
#pragma once
#include <fstream>
#include <string>
#include <string_view>

class IncomingFile {
public:
    explicit IncomingFile(const std::string& beside);  // a file next to the place where it is to go in the end
    IncomingFile(const IncomingFile&) = delete;
    ~IncomingFile();

    void Append(std::string_view piece) { _file.write(piece.data(), std::streamsize(piece.size())); }
    void MoveTo(const std::string& path);  // throws std::system_error, also where the disk was full

private:
    std::string _path;
    std::ofstream _file;
};
