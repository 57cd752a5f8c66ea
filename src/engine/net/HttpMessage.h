// What goes over HTTP and what comes back.
#pragma once
#include <atomic>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/net/HttpStatusCode.h"

// Names are found without regard to case; one name may have several values.
class HttpHeaders {
public:
    HttpHeaders() = default;
    HttpHeaders(std::initializer_list<std::pair<std::string, std::string>> headers);

    // Throws std::invalid_argument where a line break would smuggle in another header.
    void Add(std::string name, std::string value);
    void Set(std::string name, std::string value) { Remove(name), Add(std::move(name), std::move(value)); }
    void Remove(std::string_view name);
    bool Has(std::string_view name) const { return Find(name); }
    std::string Get(std::string_view name) const;  // the first value, or nothing
    std::vector<std::string> GetAll(std::string_view name) const;

    auto begin() const { return _all.begin(); }
    auto end() const { return _all.end(); }

private:
    const std::string* Find(std::string_view name) const;
    std::vector<std::pair<std::string, std::string>> _all;
};

struct HttpBody {
    std::string content;
    std::string type;
    std::string file;       // sent from the disk in place of the content
    std::string formField;  // the file travels as this field of a form

    static HttpBody Of(std::string content, std::string type) { return {std::move(content), std::move(type), {}, {}}; }
    static HttpBody File(std::string path, std::string type) { return {{}, std::move(type), std::move(path), {}}; }
    static HttpBody FormFile(std::string path, std::string field) {
        return {{}, {}, std::move(path), std::move(field)};
    }
};

// How far a download has come. Any thread may look.
struct HttpProgress {
    std::atomic<std::int64_t> received = 0, total = 0;  // 0: not known
};

struct HttpRequest {
    std::string method = "GET";
    std::string url;
    HttpHeaders headers{};
    std::optional<HttpBody> body{};
    std::optional<double> timeout{};        // seconds for all of it, 0 for none; else the client's
    double longestPause = 0;                // seconds without a byte after which it counts as broken, 0 for any
    std::int64_t largestAnswer = 64 << 20;  // bytes; one that goes on behind them counts as broken

    // Where the answer's body goes, if not into the response: to a file that appears when it is complete and the answer
    // a success, or piece by piece to the main thread.
    std::string toFile{};
    std::function<void(std::string_view piece)> onData{};
    std::shared_ptr<HttpProgress> progress{};
};

struct HttpResponse {
    HttpStatusCode status{};
    HttpHeaders headers;
    std::string body;

    bool IsSuccess() const { return int(status) >= 200 && int(status) <= 299; }
};

// No answer came, or only a part of one. An answer of any status is none of these.
struct HttpError : std::runtime_error {
    enum class Kind { NotConnected, TimedOut, Failed };  // not connected: nothing of the request has left
    HttpError(Kind kind, const std::string& message) : std::runtime_error(message), kind(kind) {}
    Kind kind;
};
