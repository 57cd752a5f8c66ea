#include "localserver/http/HttpServer.h"

#include <poll.h>
#include <sys/resource.h>

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ip/v6_only.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket/rfc6455.hpp>
#include <deque>

#include "engine/core/Log.h"
#include "engine/net/WebSocketStream.h"
#include "gamedata/json/JsonSerialisation.h"
#include "gamedata/rest/RestApiResponse.h"
#include "localserver/http/Machine.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = boost::beast::http;
using tcp = asio::ip::tcp;
using beast::error_code;
using SteadyClock = std::chrono::steady_clock;

namespace {
constexpr std::chrono::seconds LongestSilence{75};  // between two requests
constexpr std::chrono::seconds LongestPause{20};    // until the next piece of one, or of its answer, has moved
constexpr std::chrono::seconds ShortPause{1};       // that others of the machine bear who find no room
constexpr std::size_t MostConnections = 4000;
constexpr std::uint32_t LargestHead = 16 << 10;
constexpr std::size_t Piece = 8 << 10;
constexpr std::chrono::milliseconds Tick{250};

// As poll knows them, however late the server wakes.
bool Has(tcp::socket& socket, short event) {
    pollfd connection{socket.native_handle(), event, 0};
    return poll(&connection, 1, 0) > 0;
}
// Whoever hangs up before the answer has given up: nothing is done for them any more.
bool HasHungUp(tcp::socket& socket) { return Has(socket, POLLRDHUP); }

// Who is connected. Games keep their connections for later: where a machine has had its share, the one that has been
// silent for longest makes room for who comes, and its game connects anew when it needs to.
class Doors {
public:
    struct Silence {
        beast::tcp_stream* stream;
        SteadyClock::time_point end;  // of the time that it has for itself
        bool takesAnswer;             // or should: whoever does not may talk on all the same
    };
    struct Machine {
        std::size_t connections = 0;
        std::vector<Silence> silent;  // the longest first
    };
    using Place = std::shared_ptr<Machine>;

    std::size_t mostOfMachine = 0;
    // None where nobody can make room.
    Place Enter(const std::string& machine) {
        if (_all >= MostConnections && !EndOneOf(WithMostToSpare().silent)) return nullptr;
        auto& here = _byMachine[machine];
        if (here.connections >= mostOfMachine && !EndOneOf(here.silent)) return nullptr;
        ++_all, ++here.connections;
        return Place(&here, [this, machine](Machine* place) {
            --_all;
            if (--place->connections == 0) _byMachine.erase(machine);
        });
    }

    // What is to be done when the other side has moved. Until then its connection is among the silent ones.
    static auto Awaiting(const Place& place, beast::tcp_stream& stream, SteadyClock::duration itsTime, auto next,
                         bool takesAnswer = false) {
        place->silent.push_back({&stream, SteadyClock::now() + itsTime, takesAnswer});
        return [place, &stream, next](error_code error, std::size_t size = 0) {
            std::erase_if(place->silent, [&](const Silence& silence) { return silence.stream == &stream; });
            next(error, size);
        };
    }

private:
    // Whoever has many addresses could take all places.
    Machine& WithMostToSpare() {
        const auto toSpare = [now = SteadyClock::now()](const auto& known) {
            return std::ranges::count_if(known.second.silent, [=](const Silence& one) { return one.end <= now; });
        };
        return std::ranges::max_element(_byMachine, {}, toSpare)->second;
    }
    static bool EndOneOf(std::vector<Silence>& silent) {
        const auto longest = std::ranges::find_if(silent, [now = SteadyClock::now()](const Silence& silence) {
            error_code ignored;
            auto& socket = silence.stream->socket();
            return silence.end <= now && !(silence.takesAnswer ? Has(socket, POLLOUT) : socket.available(ignored) > 0);
        });
        if (longest == silent.end()) return false;
        longest->stream->close();
        silent.erase(longest);
        return true;
    }

    std::size_t _all = 0;
    std::map<std::string, Machine> _byMachine;
};

// One request after the other, and one message of a WebSocket. The machines that ask take turns: whoever wants a great
// deal at once waits for themselves.
class Turns {
public:
    explicit Turns(asio::io_context& context) : _context(context) {}
    void Await(const std::string& machine, std::function<void()> work) {
        if (_waiting.empty()) CallNext();
        _waiting[machine].push_back(std::move(work));
    }

private:
    void CallNext() {
        asio::post(_context, [this] {
            auto next = _waiting.upper_bound(_last);
            if (next == _waiting.end()) next = _waiting.begin();
            _last = next->first;
            const auto work = std::move(next->second.front());
            next->second.pop_front();
            if (next->second.empty()) _waiting.erase(next);
            if (!_waiting.empty()) CallNext();
            work();
        });
    }

    asio::io_context& _context;
    std::map<std::string, std::deque<std::function<void()>>> _waiting;  // by machine
    std::string _last;
};

// What all connections share.
struct House {
    HttpServer::Handler handler;
    Doors porch;             // for who has not said a word yet: others may need long for their first ones
    Doors doors, longTalks;  // the latter for WebSockets
    Turns* turns = nullptr;
};

// Each connection takes a handle, and another one for a file on its way.
void AllowHandles() {
    rlimit limit{};
    if (getrlimit(RLIMIT_NOFILE, &limit) != 0) return;
    limit.rlim_cur = std::max(limit.rlim_cur, std::min<rlim_t>(limit.rlim_max, 3 * MostConnections + 500));
    setrlimit(RLIMIT_NOFILE, &limit);
}
}  // namespace

HttpAnswer HttpAnswer::Failure(HttpStatusCode status, const std::string& message) {
    RestApiErrorResponse error;
    error.Error = ToString(status);
    error.Message = message;
    error.StatusCode = status;
    return {status, JsonSerialisation::Serialise(error)};
}

struct HttpServer::State {
    House house;
    std::optional<asio::ssl::context> encryption;
    asio::io_context context{1};  // holds the connections, which use what stands above
    Turns turns{context};
    tcp::acceptor acceptor{context};
    asio::steady_timer pause{context}, nextTick{context};

    void Accept();
    void Start(Doors::Place place, const std::string& machine, tcp::socket socket, bool isEncrypted);
    void TickOn();
};

namespace {

// One connection, from its first request to its last.
template<class Stream>
class Connection : public std::enable_shared_from_this<Connection<Stream>> {
public:
    template<class... More>
    Connection(House& house, Doors::Place place, std::string machine, tcp::socket socket, More&... more)
        : _house(house), _place(std::move(place)), _machine(std::move(machine)), _stream(std::move(socket), more...) {}

    void Start() {
        if constexpr (IsEncrypted) {
            Socket().expires_after(LongestPause);
            _stream.async_handshake(asio::ssl::stream_base::server, Resting([this](error_code error, std::size_t) {
                                        if (!error) ReadHead();
                                    }));
        } else {
            ReadHead();
        }
    }

private:
    static constexpr bool IsEncrypted = !std::is_same_v<Stream, beast::tcp_stream>;

    beast::tcp_stream& Socket() { return beast::get_lowest_layer(_stream); }

    // Whatever goes wrong ends the connection: nobody holds it any more.
    auto Written(auto next) {
        const auto go = [next](error_code error, std::size_t size) {
            if (!error) next(size);
        };
        return Awaiting(ShortPause, go, true);
    }
    auto Resting(auto next) { return Awaiting({}, next); }
    auto Awaiting(SteadyClock::duration itsTime, auto next, bool takesAnswer = false) {
        const auto go = [self = this->shared_from_this(), next](error_code error, std::size_t size) {
            next(error, size);
        };
        return Doors::Awaiting(_place, Socket(), itsTime, go, takesAnswer);
    }

    void ReadHead() {
        _parser.emplace();
        _parser->header_limit(LargestHead);
        _parser->body_limit(boost::none);
        Socket().expires_after(LongestSilence);
        http::async_read_header(
            _stream, _buffer, *_parser, Resting([this](error_code error, std::size_t) {
                if (!error)
                    ReadBody();
                else if (error.category() == http::make_error_code(http::error::bad_method).category() &&
                         error != http::error::end_of_stream)
                    End(HttpAnswer::Failure(HttpStatusCode::BadRequest, "This is no HTTP request."));
            }));
    }

    void ReadBody() {
        const auto& head = _parser->get();
        _call = {std::string(head.method_string()), std::string(head.target()), {}, {}, IsEncrypted, _machine};
        try {
            for (const auto& field : head)
                _call.headers.Add(std::string(field.name_string()), std::string(field.value()));
        } catch (const std::invalid_argument&) {
            return End(HttpAnswer::Failure(HttpStatusCode::BadRequest, "A header is malformed."));
        }
        const auto room = _house.handler.roomFor(_call);
        if (_parser->content_length() && *_parser->content_length() > room.largest) return EndTooLarge();
        _parser->body_limit(room.largest);
        if (!room.file.empty()) _call.file = std::make_shared<IncomingFile>(room.file);
        Socket().expires_after(LongestPause);
        if (_call.headers.Get("Expect") != "100-continue") return ReadRest();
        _continue = {http::status::continue_, 11};
        http::async_write(_stream, _continue, Written([this](std::size_t) { ReadRest(); }));
    }

    void ReadRest() {
        if (_parser->is_done())
            return _house.turns->Await(_machine, [self = this->shared_from_this()] { self->Answer(); });
        auto& body = _parser->get().body();
        body.data = _piece.data();
        body.size = _piece.size();
        Socket().expires_after(LongestPause);
        http::async_read(_stream, _buffer, *_parser, Awaiting(ShortPause, [this](error_code error, std::size_t) {
                             if (error == http::error::body_limit) return EndTooLarge();
                             if (error && error != http::error::need_buffer) return;
                             Take({_piece.data(), _piece.size() - _parser->get().body().size});
                             ReadRest();
                         }));
    }
    void Take(std::string_view piece) {
        if (_call.file)
            _call.file->Append(piece);
        else
            _call.body += piece;
    }

    void Answer() {
        if (HasHungUp(Socket().socket())) return;
        if (_house.handler.webSocket && beast::websocket::is_upgrade(_parser->get())) return Upgrade();
        auto answer = _house.handler.answer(_call);
        _call = {};
        Write(std::move(answer), _parser->keep_alive());
    }

    void Upgrade() {
        auto taker = _house.handler.webSocket(_call);
        if (auto* refusal = std::get_if<HttpAnswer>(&taker)) return End(std::move(*refusal));
        auto place = _house.longTalks.Enter(_machine);
        if (!place) return End(HttpAnswer::Failure(HttpStatusCode::TooManyRequests, "Too many connections."));
        WebSocketStream::Accept(std::move(_stream), WebSocketStream::Request(_parser->get().base()),
                                HttpServer::LongestMessage,
                                [place = std::move(place), take = std::get<0>(std::move(taker)), machine = _machine,
                                 turns = _house.turns](auto socket) {
                                    socket->Company = place;
                                    socket->AwaitTurn = [=](auto work) { turns->Await(machine, std::move(work)); };
                                    take(socket);
                                });
    }

    void EndTooLarge() { End(HttpAnswer::Failure(HttpStatusCode::RequestEntityTooLarge, "The request is too large.")); }
    void End(HttpAnswer answer) { Write(std::move(answer), false); }

    void Write(HttpAnswer answer, bool keepsAlive) {
        if (!answer.file.empty()) {
            http::response<http::file_body> response;
            error_code error;
            response.body().open(answer.file.c_str(), beast::file_mode::scan, error);
            if (error)
                return Write(HttpAnswer::Failure(HttpStatusCode::NotFound, "There is no such file."), keepsAlive);
            return Send(std::move(response), answer, keepsAlive);
        }
        http::response<http::string_body> response;
        response.body() = std::move(answer.body);
        Send(std::move(response), answer, keepsAlive);
    }

    template<class Body>
    struct Sending {
        http::response<Body> response;
        http::response_serializer<Body> serializer{response};
    };
    template<class Body>
    void Send(http::response<Body> response, const HttpAnswer& answer, bool keepsAlive) {
        response.result(unsigned(answer.status));
        response.set(http::field::content_type, answer.type);
        for (const auto& [name, value] : answer.headers) response.insert(name, value);
        response.keep_alive(keepsAlive);
        response.prepare_payload();
        SendOn(std::make_shared<Sending<Body>>(std::move(response)), keepsAlive);
    }
    template<class Body>
    void SendOn(std::shared_ptr<Sending<Body>> sending, bool keepsAlive) {
        Socket().expires_after(LongestPause);
        http::async_write_some(_stream, sending->serializer, Written([this, sending, keepsAlive](std::size_t) {
                                   if (!sending->serializer.is_done()) return SendOn(sending, keepsAlive);
                                   if (keepsAlive) return ReadHead();
                                   error_code ignored;
                                   Socket().socket().shutdown(tcp::socket::shutdown_send, ignored);
                               }));
    }

    House& _house;
    const Doors::Place _place;
    const std::string _machine;
    Stream _stream;
    beast::flat_buffer _buffer;
    std::optional<http::request_parser<http::buffer_body>> _parser;
    std::array<char, Piece> _piece;
    http::response<http::empty_body> _continue;
    HttpCall _call;
};

}  // namespace

void HttpServer::State::Accept() {
    acceptor.async_accept([this](error_code error, tcp::socket socket) {
        if (error) {  // no handles left, say: some will come back
            pause.expires_after(std::chrono::milliseconds(50));
            return pause.async_wait([this](error_code) { Accept(); });
        }
        if (HasHungUp(socket)) return Accept();  // greeting all of them, it would keep others waiting
        error_code ignored;
        const auto address = Machine::Unmapped(socket.remote_endpoint(ignored).address());
        const auto machine = Machine::At(address);
        if (const auto porch = house.porch.Enter(machine)) {
            socket.set_option(tcp::no_delay(true), ignored);
            const auto visitor = std::make_shared<beast::tcp_stream>(std::move(socket));
            const auto patience = std::make_shared<asio::steady_timer>(context, LongestPause);
            patience->async_wait([visitor](error_code isHeard) {
                if (!isHeard) visitor->close();
            });
            const auto greet = [=, this, isNear = address.is_loopback()](error_code gone, std::size_t) {
                patience->cancel();
                if (gone) return;
                constexpr char Handshake = 22;
                char first = 0;
                error_code hasLeft;
                visitor->socket().receive(asio::buffer(&first, 1), tcp::socket::message_peek, hasLeft);
                auto place = hasLeft ? nullptr : house.doors.Enter(machine);
                // Games on the server's own machine may do without encryption: nobody listens between them.
                if (place)
                    Start(std::move(place), machine, visitor->release_socket(),
                          encryption && (!isNear || first == Handshake));
            };
            visitor->socket().async_wait(tcp::socket::wait_read, Doors::Awaiting(porch, *visitor, {}, greet));
        }
        Accept();
    });
}

void HttpServer::State::Start(Doors::Place place, const std::string& machine, tcp::socket socket, bool isEncrypted) {
    const auto start = [&]<class Stream>(std::type_identity<Stream>, auto&... more) {
        std::make_shared<Connection<Stream>>(house, std::move(place), machine, std::move(socket), more...)->Start();
    };
    if (isEncrypted)
        start(std::type_identity<WebSocketStream::Encrypted>(), *encryption);
    else
        start(std::type_identity<beast::tcp_stream>());
}

void HttpServer::State::TickOn() {
    nextTick.expires_after(Tick);
    nextTick.async_wait([this](error_code error) {
        if (error) return;
        TickOn();
        house.handler.tick();
    });
}

HttpServer::HttpServer(const Options& options, Handler handler) : _state(std::make_unique<State>()) {
    AllowHandles();
    auto& house = _state->house;
    house.handler = std::move(handler);
    house.porch.mostOfMachine = house.doors.mostOfMachine = std::size_t(options.mostOfMachine);
    house.longTalks.mostOfMachine = 2 * house.doors.mostOfMachine;  // who takes them keeps count; these may be ending
    house.turns = &_state->turns;
    if (!options.keyFile.empty()) {
        auto& encryption = _state->encryption.emplace(asio::ssl::context::tls_server);
        encryption.set_options(asio::ssl::context::no_tlsv1 | asio::ssl::context::no_tlsv1_1);
        encryption.use_certificate_chain_file(options.keyFile);
        encryption.use_private_key_file(options.keyFile, asio::ssl::context::pem);
    }
    tcp::endpoint endpoint(asio::ip::make_address(options.address), std::uint16_t(options.port));
    error_code hasNoIpv6;
    if (endpoint.address() == asio::ip::address_v6::any()) {  // IPv4 comes in there, too
        _state->acceptor.open(endpoint.protocol(), hasNoIpv6);
        if (hasNoIpv6)
            endpoint = {tcp::v4(), endpoint.port()};
        else
            _state->acceptor.set_option(asio::ip::v6_only(false));
    }
    if (!_state->acceptor.is_open()) _state->acceptor.open(endpoint.protocol());
    _state->acceptor.set_option(asio::socket_base::reuse_address(true));
    _state->acceptor.bind(endpoint);
    _state->acceptor.listen();
    _state->Accept();
    if (house.handler.tick) _state->TickOn();
}

HttpServer::~HttpServer() = default;
int HttpServer::Port() const { return _state->acceptor.local_endpoint().port(); }
void HttpServer::Run() {
    while (!_state->context.stopped()) {
        try {
            _state->context.run();
        } catch (const std::exception&) {  // it ends that connection, and the others go on
            Log::Exception(std::current_exception());
        }
    }
}
void HttpServer::Stop() { _state->context.stop(); }
