// How a game server is started.
#pragma once
#include "backend/wire/ServerState.h"

struct ServerOptions {
    std::string dataFolder;             // what it knows: made where there is none
    std::string packFolder;             // the cooked content, which it also hands out
    std::string address = "127.0.0.1";  // "::": open to the network, and encrypted
    int port = 0;                       // 0: one that is free
    int mostOfMachine = 100;            // connections, players and new accounts at once of one machine
    bool allowsDeveloperCalls = false;  // those that give cars and money
    MaintenanceState maintenance{};
    bool seedsAccounts = false;         // new players start with cars, money and all lessons learnt
    std::function<DateTime()> clock{};  // the device's; tests have their own. Called on the server's thread.
    std::function<void(const std::string&)> say{};  // one line for each refusal. Called on the server's thread.
    // Here no mail leaves the machine: whoever runs the server passes the codes on, each to who has asked from that
    // machine. Called on the server's thread.
    std::function<void(const std::string& email, const std::string& code, const std::string& machine)> mailCode{};
};
