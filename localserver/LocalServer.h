// A game server for one machine: everything that a game asks its server, over HTTP, with all progress in one folder.
//
// It lives on a thread of its own, with definitions of its own, and answers one request after the other. Whoever starts
// it shares nothing with it but its address: the game's frames and the content that the game loads and unloads are none
// of its business. Each request is one transaction: killed at any moment, it has done all of it or nothing.
//
//     LocalServer server({.dataFolder = ..., .packFolder = ...});
//     Connect(server.Uri());
//
// It ends with the object. In a network others join by the same address: PinnedKeys::Trust(address) comes first.
#pragma once
#include <future>
#include <thread>

#include "backend/wire/ServerState.h"
#include "localserver/http/HttpServer.h"

class LocalServer {
public:
    struct Options {
        std::string dataFolder;             // what it knows: made where there is none
        std::string packFolder;             // the cooked content, which it also hands out
        std::string address = "127.0.0.1";  // "0.0.0.0": open to the network, and encrypted
        int port = 0;                       // 0: one that is free
        bool allowsDeveloperCalls = false;  // those that give cars and money
        MaintenanceState maintenance{};
        bool seedsAccounts = false;         // new players start with cars, money and all lessons learnt
        std::function<DateTime()> clock{};  // the device's; tests have their own. Called on the server's thread.
        std::function<void(const std::string&)> say{};  // one line for each refusal. Called on the server's thread.
        // Here no mail leaves the machine: whoever runs the server passes the codes on. Called on the server's thread.
        std::function<void(const std::string& email, const std::string& code)> mailCode{};
    };

    // Returns when it answers. Throws where it cannot: its port is taken, its content missing, its data damaged.
    explicit LocalServer(Options options);
    ~LocalServer();  // finishes the request at hand

    const std::string& Uri() const { return _uri; }  // with the fingerprint of its key, where it has one

private:
    void Run(const Options& options, std::promise<std::string>& ready);

    std::mutex _mutex;
    HttpServer* _server = nullptr;
    std::string _uri;
    std::thread _thread;
};
