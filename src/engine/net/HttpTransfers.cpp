#include "engine/net/HttpTransfers.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <map>
#include <mutex>
#include <thread>

#include "engine/core/Waits.h"
#include "engine/net/CurlTransfer.h"

namespace {

// What the main thread does when it hears of a transfer. Other threads know only its number.
struct Listener {
    HttpTransfers::Ended ended;
    std::function<void(std::string_view)> data;
};
std::map<int, Listener>& Listeners() {
    static auto& listeners = *new std::map<int, Listener>;
    return listeners;
}

void HandOver(int number, const std::string& piece) {
    const auto found = Listeners().find(number);
    if (found == Listeners().end()) return;
    try {
        const auto data = found->second.data;  // it may end the transfer
        data(piece);
    } catch (...) {
        const auto ended = found->second.ended;
        HttpTransfers::Cancel(number);
        ended({}, std::current_exception());
    }
}

class Network {
public:
    Network() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        _multi = curl_multi_init();
        // Only one connection rests. With more of them, a call whose line has gone would be sent again on one that has
        // gone as well, until its time is over.
        curl_multi_setopt(_multi, CURLMOPT_MAXCONNECTS, 1L);
        _thread = std::thread([this] { Run(); });
    }
    ~Network() {
        Post([this] { _ends = true; });
        _thread.join();
        _running.clear();
        curl_multi_cleanup(_multi);
    }

    void Start(int number, HttpRequest request, double timeout, bool wantsData) {
        auto onData = [number](std::string_view piece) {
            PostToMain([number, text = std::string(piece)] { HandOver(number, text); });
        };
        const auto transfer = std::make_shared<CurlTransfer>(std::move(request), timeout,
                                                             wantsData ? CurlTransfer::DataHandler(onData) : nullptr);
        Post([this, number, transfer] {
            _running[number] = transfer;
            curl_multi_add_handle(_multi, transfer->Handle());
        });
    }
    void Cancel(int number) {
        Post([this, number] { Remove(number); });
    }

private:
    void Post(std::function<void()> command) {
        {
            const std::scoped_lock lock(_mutex);
            _commands.push_back(std::move(command));
        }
        curl_multi_wakeup(_multi);
    }

    void Run() {
        while (!_ends) {
            std::vector<std::function<void()>> commands;
            {
                const std::scoped_lock lock(_mutex);
                commands.swap(_commands);
            }
            for (const auto& command : std::exchange(commands, {})) command();  // none keeps a transfer beyond its end
            int count = 0;
            curl_multi_perform(_multi, &count);
            while (const auto* message = curl_multi_info_read(_multi, &count)) {
                if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
            }
            curl_multi_poll(_multi, nullptr, 0, 1000, nullptr);
        }
    }

    void End(CURL* handle, CURLcode code) {
        const auto found =
            std::ranges::find_if(_running, [&](const auto& entry) { return entry.second->Handle() == handle; });
        if (found == _running.end()) return;
        auto [number, transfer] = *found;
        Remove(number);
        const auto failure = transfer->Finish(code);
        auto answer = std::move(transfer->Response);
        transfer.reset();  // whoever hears of its end finds nothing of it on the disk
        PostToMain([number, failure, response = std::move(answer)]() mutable {
            const auto listener = Listeners().extract(number);
            if (listener) listener.mapped().ended(std::move(response), failure);
        });
    }

    void Remove(int number) {
        const auto found = _running.find(number);
        if (found == _running.end()) return;
        curl_multi_remove_handle(_multi, found->second->Handle());
        _running.erase(found);
    }

    CURLM* _multi;
    std::map<int, std::shared_ptr<CurlTransfer>> _running;
    std::mutex _mutex;
    std::vector<std::function<void()>> _commands;
    bool _ends = false;
    std::thread _thread;
};

Network& TheNetwork() {
    static Network network;
    return network;
}

}  // namespace

int HttpTransfers::Start(HttpRequest request, double timeout, Ended ended) {
    if (InPlaceOfTheNetwork) return InPlaceOfTheNetwork->Start(std::move(request), timeout, std::move(ended));
    static int last = 0;
    const int number = ++last;
    auto data = std::exchange(request.onData, nullptr);
    const bool wantsData = data != nullptr;
    TheNetwork().Start(number, std::move(request), timeout, wantsData);
    Listeners().emplace(number, Listener{std::move(ended), std::move(data)});
    return number;
}

void HttpTransfers::Cancel(int transfer) {
    if (InPlaceOfTheNetwork) return InPlaceOfTheNetwork->Cancel(transfer);
    if (Listeners().erase(transfer) > 0) TheNetwork().Cancel(transfer);
}
