#include "localserver/http/HttpServer.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket/rfc6455.hpp>

#include "engine/core/Log.h"
#include "engine/net/WebSocketStream.h"
#include "gamedata/json/JsonSerialisation.h"
#include "gamedata/rest/RestApiResponse.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = boost::beast::http;
using tcp = asio::ip::tcp;
using beast::error_code;

namespace {
constexpr std::chrono::seconds LongestSilence{75}, LongestRequest{20}, LongestFile{1800};
constexpr std::size_t MostConnections = 4000;
constexpr std::uint32_t LargestHead = 16 << 10;
constexpr std::chrono::milliseconds Tick{250};

}  // namespace

HttpAnswer HttpAnswer::Failure(HttpStatusCode status, const std::string& message) {
    RestApiErrorResponse error;
    error.Error = ToString(status);
    error.Message = message;
    error.StatusCode = status;
    return {status, JsonSerialisation::Serialise(error)};
}

struct HttpServer::State {
    Handler handler;
    std::size_t connections = 0;
    std::optional<asio::ssl::context> encryption;
    asio::io_context context{1};  // holds the connections, which use what stands above
    tcp::acceptor acceptor{context};
    asio::steady_timer pause{context}, nextTick{context};

    void Accept();
    void TickOn();
};

namespace {

// One connection, from its first request to its last.
template<class Stream>
class Connection : public std::enable_shared_from_this<Connection<Stream>> {
public:
    template<class... More>
    Connection(HttpServer::Handler& handler, std::size_t& connections, tcp::socket socket, More&... more)
        : _handler(handler), _connections(connections), _stream(std::move(socket), more...) {
        ++_connections;
    }
    ~Connection() { --_connections; }

    void Start() {
        if constexpr (IsEncrypted) {
            Socket().expires_after(LongestRequest);
            _stream.async_handshake(asio::ssl::stream_base::server, Then([this](std::size_t) { ReadHead(); }));
        } else {
            ReadHead();
        }
    }

private:
    static constexpr bool IsEncrypted = !std::is_same_v<Stream, beast::tcp_stream>;

    beast::tcp_stream& Socket() { return beast::get_lowest_layer(_stream); }

    // Whatever goes wrong ends the connection: nobody holds it any more.
    auto Then(auto next) {
        return [self = this->shared_from_this(), next](error_code error, std::size_t size = 0) {
            if (!error) next(size);
        };
    }

    void ReadHead() {
        _parser.emplace();
        _parser->header_limit(LargestHead);
        _parser->body_limit(boost::none);
        Socket().expires_after(LongestSilence);
        http::async_read_header(
            _stream, _buffer, *_parser, [self = this->shared_from_this()](error_code error, std::size_t) {
                if (!error)
                    self->ReadBody();
                else if (error.category() == http::make_error_code(http::error::bad_method).category() &&
                         error != http::error::end_of_stream)
                    self->End(HttpAnswer::Failure(HttpStatusCode::BadRequest, "This is no HTTP request."));
            });
    }

    void ReadBody() {
        const auto& head = _parser->get();
        _call = {std::string(head.method_string()), std::string(head.target()), {}, {}, IsEncrypted};
        try {
            for (const auto& field : head)
                _call.headers.Add(std::string(field.name_string()), std::string(field.value()));
        } catch (const std::invalid_argument&) {
            return End(HttpAnswer::Failure(HttpStatusCode::BadRequest, "A header is malformed."));
        }
        const auto limit = _handler.largestBody(_call);
        if (_parser->content_length() && *_parser->content_length() > limit) return EndTooLarge();
        _parser->body_limit(limit);
        Socket().expires_after(LongestRequest);
        if (_call.headers.Get("Expect") != "100-continue") return ReadRest();
        _continue = {http::status::continue_, 11};
        http::async_write(_stream, _continue, Then([this](std::size_t) { ReadRest(); }));
    }

    void ReadRest() {
        http::async_read(_stream, _buffer, *_parser, [self = this->shared_from_this()](error_code error, std::size_t) {
            if (error == http::error::body_limit) return self->EndTooLarge();
            if (error) return;
            if (self->_handler.webSocket && beast::websocket::is_upgrade(self->_parser->get())) return self->Upgrade();
            self->_call.body = std::move(self->_parser->get().body());
            self->Write(self->_handler.answer(self->_call), self->_parser->keep_alive());
        });
    }

    void Upgrade() {
        auto taker = _handler.webSocket(_call);
        if (auto* refusal = std::get_if<HttpAnswer>(&taker)) return End(std::move(*refusal));
        WebSocketStream::Accept(std::move(_stream), _parser->get(), HttpServer::LongestMessage,
                                std::get<0>(std::move(taker)));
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
            return Send(std::move(response), answer, keepsAlive, LongestFile);
        }
        http::response<http::string_body> response;
        response.body() = std::move(answer.body);
        Send(std::move(response), answer, keepsAlive, LongestRequest);
    }

    template<class Body>
    void Send(http::response<Body> response, const HttpAnswer& answer, bool keepsAlive, std::chrono::seconds longest) {
        response.result(unsigned(answer.status));
        response.set(http::field::content_type, answer.type);
        for (const auto& [name, value] : answer.headers) response.insert(name, value);
        response.keep_alive(keepsAlive);
        response.prepare_payload();
        Socket().expires_after(longest);
        const auto sent = std::make_shared<http::response<Body>>(std::move(response));
        http::async_write(_stream, *sent, Then([this, sent, keepsAlive](std::size_t) {
                              if (keepsAlive) return ReadHead();
                              error_code ignored;
                              Socket().socket().shutdown(tcp::socket::shutdown_send, ignored);
                          }));
    }

    HttpServer::Handler& _handler;
    std::size_t& _connections;
    Stream _stream;
    beast::flat_buffer _buffer;
    std::optional<http::request_parser<http::string_body>> _parser;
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
        if (connections < MostConnections) {
            error_code ignored;
            socket.set_option(tcp::no_delay(true), ignored);
            if (encryption)
                std::make_shared<Connection<WebSocketStream::Encrypted>>(handler, connections, std::move(socket),
                                                                         *encryption)
                    ->Start();
            else
                std::make_shared<Connection<beast::tcp_stream>>(handler, connections, std::move(socket))->Start();
        }
        Accept();
    });
}

void HttpServer::State::TickOn() {
    nextTick.expires_after(Tick);
    nextTick.async_wait([this](error_code error) {
        if (error) return;
        TickOn();
        handler.tick();
    });
}

HttpServer::HttpServer(const Options& options, Handler handler) : _state(std::make_unique<State>()) {
    _state->handler = std::move(handler);
    if (!options.keyFile.empty()) {
        auto& encryption = _state->encryption.emplace(asio::ssl::context::tls_server);
        encryption.set_options(asio::ssl::context::no_tlsv1 | asio::ssl::context::no_tlsv1_1);
        encryption.use_certificate_chain_file(options.keyFile);
        encryption.use_private_key_file(options.keyFile, asio::ssl::context::pem);
    }
    const tcp::endpoint endpoint(asio::ip::make_address(options.address), std::uint16_t(options.port));
    _state->acceptor.open(endpoint.protocol());
    _state->acceptor.set_option(asio::socket_base::reuse_address(true));
    _state->acceptor.bind(endpoint);
    _state->acceptor.listen();
    _state->Accept();
    if (_state->handler.tick) _state->TickOn();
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
