// What a player has of things that this server's content lacks: an older one has yet to hear of them, a newer one has
// dropped them. The rules never see any of it; the database keeps it, in case the content finds it again.
#pragma once
#include <map>
#include <string>

class LostContent {
public:
    // How a part of the progress was stored, and all that the server makes of it.
    void Notice(const std::string& part, const std::string& stored, const std::string& understood);
    void Forget(const std::string& part) { _parts.erase(part); }
    // What is now to be stored.
    std::string AddTo(const std::string& part, std::string written) const;

private:
    struct Reading {
        std::string stored, understood;
    };
    std::map<std::string, Reading> _parts;
};
