// The content as it was when the server began. Whoever cooks below it meanwhile, games get what the server plays by.
#pragma once
#include <string>

class KeptPack {
public:
    KeptPack(const std::string& packFolder, const std::string& dataFolder);
    const std::string& Folder() const { return _folder; }
    void ForgetOthers() const;  // of earlier starts, once this server has the data folder for itself

private:
    std::string _folder;
};
