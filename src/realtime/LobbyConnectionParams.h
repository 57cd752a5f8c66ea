// How a player wants to join an online cruise.
#pragma once
#include <string>
#include <variant>

struct ConnectToRandomLobby {
    std::string Category;  // the district's id
};
struct ConnectWithLobbyCode {
    std::string Category, Code;
};
using LobbyConnectionParams = std::variant<ConnectToRandomLobby, ConnectWithLobbyCode>;
