// One game that asks a server, as games do. Its frames run while it waits.
#pragma once
#include <thread>

#include "backend/QvrRestApiException.h"
#include "backend/remote/RemoteGameServerTransport.h"
#include "engine/frame/App.h"

// Sends calls over a transport of its own and waits for the answers by pumping the app's frames on
// the calling thread. Ask throws when a call fails, while FailureOf turns that into text and
// returns an empty one on success.
class ServerGame {
public:
    explicit ServerGame(const std::string& uri) : transport(MakeOwned<RemoteGameServerTransport>(uri)) {}

    static void Finish(const auto& task) {
        // Gives up after 100,000 frames of at least 200 microseconds, so 20 seconds or more, and
        // then returns with the task unfinished.
        for (int frames = 0; !task.IsDone() && frames < 100'000; ++frames) {
            App::Pump();
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
    }
    template<class T>
    static T Wait(const Task<T>& task) {
        Finish(task);
        return task.Result();
    }
    template<class TResponse>
    TResponse Ask(ServerCall<TResponse> call) {
        return Wait(transport->Send(std::move(call)));
    }
    // The refusal's id, or what else went wrong.
    template<class TResponse>
    std::string FailureOf(ServerCall<TResponse> call) {
        try {
            Ask(std::move(call));
            return "";
        } catch (const QvrRestApiException& refusal) {
            return refusal.ErrorId();
        } catch (const std::exception& error) {
            return error.what();
        }
    }

    Owned<RemoteGameServerTransport> transport;
};
