// Players who want to spoil the server for all others, each in a way of their own.
#pragma once
#include <string>

class Spoilers {
public:
    // One honest player goes on meanwhile. Throws where that player waits for over a second, is refused anything or
    // loses something, and where the server's folder fills up.
    static void PlayAmongThem(const std::string& uri, const std::string& packs, const std::string& data);
};
