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

#include "localserver/ServerOptions.h"
#include "localserver/http/HttpServer.h"

class LocalServer {
public:
    using Options = ServerOptions;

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
