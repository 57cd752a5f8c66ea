#include "engine/net/SocketIoClient.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/websocket/error.hpp>
#include <map>
#include <thread>

#include "engine/core/Log.h"
#include "engine/core/Waits.h"
#include "engine/math/Random.h"
#include "engine/net/PinnedKeys.h"
#include "engine/net/Route.h"
#include "engine/net/SocketIoConnection.h"
#include "engine/net/ThisMachine.h"
#include "engine/net/WebSocketStream.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
using tcp = asio::ip::tcp;
using SteadyClock = std::chrono::steady_clock;

namespace {
constexpr std::size_t LongestMessage = 4 << 20;
constexpr std::string_view SentAway = "io server disconnect";

class Network {
public:
    ~Network() {
        context.stop();
        _thread.join();
    }
    asio::io_context context{1};

private:
    asio::executor_work_guard<asio::io_context::executor_type> _work{context.get_executor()};
    std::thread _thread{[this] {
        while (!context.stopped()) {
            try {
                context.run();
            } catch (const std::exception&) {
                Log::Exception(std::current_exception());
            }
        }
    }};
};
asio::io_context& TheContext() {
    static Network network;
    return network.context;
}

std::string KeyOf(SSL* connection) {
    const std::unique_ptr<X509, decltype(&X509_free)> certificate(SSL_get1_peer_certificate(connection), X509_free);
    return certificate ? PinnedKeys::FingerprintOf(X509_get0_pubkey(certificate.get())) : "";
}

bool IsRefusal(const std::exception_ptr& failure) {
    try {
        std::rethrow_exception(failure);
    } catch (const boost::system::system_error& error) {
        return error.code() == beast::websocket::error::upgrade_declined;
    } catch (...) {
        return false;
    }
}

asio::awaitable<void> Pass(SteadyClock::duration time) {
    asio::steady_timer timer(TheContext(), time);
    co_await timer.async_wait(asio::use_awaitable);
}

// As calls get there: by the same proxy, or to whichever of the server's addresses answers first.
asio::awaitable<tcp::socket> Reach(const WebAddress& server, std::chrono::milliseconds longest) {
    const std::unique_ptr<CURLM, decltype(&curl_multi_cleanup)> lines(curl_multi_init(), curl_multi_cleanup);
    const auto end = [&](CURL* line) {
        curl_multi_remove_handle(lines.get(), line);
        curl_easy_cleanup(line);
    };
    const std::unique_ptr<CURL, decltype(end)> line(curl_easy_init(), end);
    Route::TakeForOthers(line.get(), server);
    curl_easy_setopt(line.get(), CURLOPT_TIMEOUT_MS, long(longest.count()));
    curl_multi_add_handle(lines.get(), line.get());
    int running = 1;
    while (curl_multi_perform(lines.get(), &running) == CURLM_OK && running > 0)
        co_await Pass(std::chrono::milliseconds(5));
    const auto* ended = curl_multi_info_read(lines.get(), &running);
    if (!ended || ended->data.result != CURLE_OK)
        throw std::runtime_error(ended ? curl_easy_strerror(ended->data.result) : "no answer");
    curl_socket_t socket = CURL_SOCKET_BAD;
    curl_easy_getinfo(line.get(), CURLINFO_ACTIVESOCKET, &socket);
    sockaddr_storage other{};
    socklen_t size = sizeof other;
    getpeername(socket, reinterpret_cast<sockaddr*>(&other), &size);
    co_return tcp::socket(TheContext(), other.ss_family == AF_INET6 ? tcp::v6() : tcp::v4(), dup(socket));
}

// From nothing to a WebSocket that stands.
class Attempt {
public:
    explicit Attempt(SocketIoClient::Options options) : _options(std::move(options)), _address(_options.url) {}

    asio::awaitable<std::shared_ptr<WebSocket>> Run() {
        beast::tcp_stream socket(co_await Reach(_address, _options.longestStep));
        socket.expires_after(_options.longestStep);
        socket.socket().set_option(tcp::no_delay(true));
        if (!_address.isEncrypted) co_return co_await WebSocketStream::Connect(std::move(socket), Greeting());

        asio::ssl::context encryption(asio::ssl::context::tls_client);
        encryption.set_options(asio::ssl::context::no_tlsv1 | asio::ssl::context::no_tlsv1_1);
        encryption.set_default_verify_paths();
        WebSocketStream::Encrypted stream(std::move(socket), encryption);
        SSL_set_tlsext_host_name(stream.native_handle(), _address.host.c_str());
        const auto key = PinnedKeys::Of(_address);
        if (key.empty()) {
            stream.set_verify_mode(asio::ssl::verify_peer);
            stream.set_verify_callback(asio::ssl::host_name_verification(_address.host));
        }
        co_await stream.async_handshake(asio::ssl::stream_base::client, asio::use_awaitable);
        if (!key.empty() && KeyOf(stream.native_handle()) != key)
            throw std::runtime_error("the server has another key than the one it is known by");
        co_return co_await WebSocketStream::Connect(std::move(stream), Greeting());
    }

private:
    WebSocketStream::Greeting Greeting() const {
        return {_address.authority, std::string(SocketIoConnection::Path) + "?EIO=4&transport=websocket",
                _options.headers, SteadyClock::now() + _options.longestStep, LongestMessage};
    }

    const SocketIoClient::Options _options;
    const WebAddress _address;
};
}  // namespace

struct SocketIoClient::Front {
    Listener listener;
    bool isConnected = false, isConnecting = false;
    int attempts = 0;
    int connection = 0;  // which one it is: what was meant for one that broke never reaches the next
    std::int64_t lastNumber = 0;
    std::map<std::int64_t, Answer> unanswered;

    void Break() {
        isConnected = false;
        for (const auto& [number, answer] : std::exchange(unanswered, {})) answer({});
    }
};

class SocketIoClient::Link : public std::enable_shared_from_this<Link> {
public:
    Link(Options options, const std::shared_ptr<Front>& front) : _options(std::move(options)), _front(front) {}

    void Connect() {
        if (std::exchange(_isWanted, true) && !_isPausing) return;
        _attempts = 0;
        Try();
    }
    void Disconnect() {
        if (!std::exchange(_isWanted, false)) return;
        ++_try;  // whatever an attempt brings now is too late
        _pause.cancel();
        if (_connection) {
            _connection->Send(SocketIoFrames::Disconnect());
            const auto connection = _connection;
            connection->Close("io client disconnect");
        }
        Tell([](Front& front) { front.isConnecting = false; });
    }
    void Introduce(HttpHeaders headers) { _options.headers = std::move(headers); }
    void Send(int connection, const SocketIoFrames& frames) {
        if (_connection && _isConnected && connection == _try) _connection->Send(frames);
    }

private:
    void Tell(std::function<void(Front&)> news) {
        PostToMain([front = _front, news = std::move(news)] {
            if (const auto alive = front.lock()) news(*alive);
        });
    }

    void Try() {
        _isPausing = false;
        Tell([](Front& front) { front.isConnecting = true; });
        asio::co_spawn(
            TheContext(), [attempt = std::make_shared<Attempt>(_options)] mutable { return attempt->Run(); },
            [self = shared_from_this(), number = ++_try](const std::exception_ptr& failure,
                                                         const std::shared_ptr<WebSocket>& socket) {
                if (number != self->_try)
                    return;
                else if (failure)
                    self->Failed(failure);
                else
                    self->Greet(socket);
            });
    }

    void Failed(const std::exception_ptr& failure) {
        if (_attempts == 0) Log::Warning("Socket.IO cannot connect to " + _options.url + ": " + MessageOf(failure));
        if (IsRefusal(failure))
            Tell([](Front& front) {
                if (front.listener.refused) front.listener.refused();
            });
        TryLater();
    }

    void TryLater() {
        const auto pause = _options.firstPause * (1 << std::min(_attempts, 10));
        const auto varied = pause * double(Random::Range(0.5f, 1.5f));
        ++_attempts;
        _isPausing = true;
        Tell([attempts = _attempts](Front& front) {
            front.isConnecting = false;
            front.attempts = attempts;
        });
        _pause.expires_after(std::chrono::duration_cast<std::chrono::milliseconds>(
            std::min<std::chrono::duration<double, std::milli>>(varied, _options.longestPause)));
        _pause.async_wait([self = shared_from_this(), number = _try](boost::system::error_code cancelled) {
            if (!cancelled && self->_isWanted && number == self->_try) self->Try();
        });
    }

    // The server says how its heart beats, then whether it takes the client in.
    void Greet(const std::shared_ptr<WebSocket>& socket) {
        const auto weak = weak_from_this();
        const auto forLink = [weak](auto act) {
            if (const auto self = weak.lock()) act(*self);
        };
        _connection = SocketIoConnection::Over(
            socket, SocketIoConnection::Side::Client,
            {[forLink](std::string_view data) { forLink([&](Link& link) { link.Opened(data); }); },
             [forLink](SocketIoPacket packet) { forLink([&](Link& link) { link.Received(std::move(packet)); }); },
             [forLink](std::string_view reason) { forLink([&](Link& link) { link.Ended(reason); }); }});
        _connection->Beat({std::chrono::milliseconds(0), _options.longestStep});
    }

    void Opened(std::string_view data) {
        const auto settings = ParseJson(data);
        const auto milliseconds = [&](const char* name) {
            return std::chrono::milliseconds(
                std::clamp<std::int64_t>(settings.at(name).to_number<std::int64_t>(), 1, 1 << 30));
        };
        _heartbeat = {milliseconds("pingInterval"), milliseconds("pingTimeout")};
        _connection->Send(SocketIoFrames::Connect({}));
    }

    void Received(SocketIoPacket packet) {
        using enum SocketIoPacket::Type;
        if (packet.type == Connect && !_isConnected) {
            _isConnected = true;
            _attempts = 0;
            _connection->Beat(_heartbeat);
            Tell([number = _try](Front& front) {
                front.connection = number;
                front.isConnecting = false;
                front.isConnected = true;
                front.attempts = 0;
                front.listener.connected();
            });
        } else if (packet.type == ConnectError) {
            _connection->Close("transport close");
        } else if (packet.type == Disconnect) {
            _isWanted = false;
            _connection->Close(SentAway);
        } else if (packet.type == Acknowledgement && packet.number) {
            Tell([packet](Front& front) {
                if (auto answer = front.unanswered.extract(*packet.number)) answer.mapped()(packet);
            });
        } else if (packet.type == Event && _isConnected) {
            SocketIoEvent event{{std::move(packet.values), std::move(packet.attachments)}, std::move(packet.name), {}};
            if (packet.number)
                event.acknowledge = [self = shared_from_this(), connection = _try,
                                     number = *packet.number](const SocketIoPayload& payload) {
                    asio::post(TheContext(),
                               [self, connection, frames = SocketIoFrames::Acknowledgement(number, payload)] {
                                   self->Send(connection, frames);
                               });
                };
            Tell([event = std::move(event)](Front& front) { front.listener.received(event); });
        }
    }

    void Ended(std::string_view reason) {
        _connection = nullptr;
        const bool wasConnected = std::exchange(_isConnected, false);
        if (wasConnected || reason == SentAway)  // that decides whoever holds the client
            Tell([reason = std::string(reason)](Front& front) {
                front.isConnecting = false;
                front.Break();
                front.listener.disconnected(reason);
            });
        if (_isWanted)
            TryLater();
        else
            Tell([](Front& front) { front.isConnecting = false; });
    }

    Options _options;
    const std::weak_ptr<Front> _front;
    std::shared_ptr<SocketIoConnection> _connection;
    SocketIoConnection::Heartbeat _heartbeat;
    asio::steady_timer _pause{TheContext()};
    int _try = 0, _attempts = 0;
    bool _isWanted = false, _isPausing = false, _isConnected = false;
};

SocketIoClient::SocketIoClient(Options options, Listener listener)
    : _front(std::make_shared<Front>(Front{std::move(listener)})),
      _link(std::make_shared<Link>(std::move(options), _front)) {}

SocketIoClient::~SocketIoClient() {
    Disconnect();
    _front->Break();
}

void SocketIoClient::Introduce(HttpHeaders headers) {
    asio::post(TheContext(), [link = _link, headers = std::move(headers)] { link->Introduce(headers); });
}
void SocketIoClient::Connect() {
    _front->isConnecting = !_front->isConnected;
    asio::post(TheContext(), [link = _link] { link->Connect(); });
}
void SocketIoClient::Disconnect() {
    asio::post(TheContext(), [link = _link] { link->Disconnect(); });
}
bool SocketIoClient::IsConnected() const { return _front->isConnected; }
bool SocketIoClient::IsConnecting() const { return _front->isConnecting; }
int SocketIoClient::ReconnectionAttempts() const { return _front->attempts; }

void SocketIoClient::Emit(std::string_view name, const SocketIoPayload& payload, Answer answer) {
    std::optional<std::int64_t> number;
    if (answer) {
        number = ++_front->lastNumber;
        _front->unanswered.emplace(*number, std::move(answer));
    }
    asio::post(TheContext(),
               [link = _link, connection = _front->connection, frames = SocketIoFrames::Event(name, payload, number)] {
                   link->Send(connection, frames);
               });
}

bool SocketIoClient::IsPrivate(const std::string& url) {
    const WebAddress address(url);
    return address.isEncrypted || IsThisMachine(address);
}
