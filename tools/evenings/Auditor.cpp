/*
 * Keeps the last progress the server has told for each Authorization header and compares it after
 * each call, to catch one that takes effect twice. NoteDone runs when the server has carried a
 * call out, NoteAnswered when the game has heard of it, and BeginTurn drops what the turn before
 * has left. The questions asked here go through BadLine::Exchange, so no trouble befalls them and
 * they do not come back as calls to be noted.
 */
#include "tools/evenings/Auditor.h"

#include "tools/evenings/BadLine.h"
#include "tools/evenings/Books.h"

void Auditor::NoteDone(const HttpRequest& request) {
    if (request.method == "GET") return;
    // The url has to begin with the server's address: that many characters are cut off, and the
    // path stays.
    _callsDone.insert(request.method + " " + request.url.substr(_server.size()));
    const auto player = request.headers.Get("Authorization");
    const auto after = Progress(player);
    const auto before = std::exchange(_progress[player], after);
    // The insertion comes last, so only a call that changed the books is remembered. Say a POST
    // takes the purse from 100 to 90: its name goes in. If the same POST takes it to 80 before
    // NoteAnswered has removed the name, the insertion fails and this throws. The first call of a
    // player has nothing to compare with.
    if (before.empty() || after.empty() || before == after || _effects.insert(NameOf(request)).second) return;
    throw std::runtime_error(fmt::format("Carried out twice: {}\n{}", NameOf(request),
                                         Books::Difference(Books::Of(before), Books::Of(after))));
}

std::string Auditor::NameOf(const HttpRequest& request) const {
    return request.method + " " + request.url.substr(_server.size()) +
           (request.body ? " " + request.body->content : "");
}

std::string Auditor::Ask(const std::string& path, const std::string& player) const {
    HttpRequest request{.url = _server + path};
    request.headers.Add("Authorization", player);
    const auto answer = BadLine::Exchange(request);
    if (answer.failure) std::rethrow_exception(answer.failure);
    // A refusal becomes an empty text, which NoteDone takes for books it cannot compare; a broken
    // connection throws instead.
    return answer.response.IsSuccess() ? answer.response.body : std::string();
}

std::string Auditor::Everything(const std::string& player) const {
    std::string all = Progress(player);
    for (const char* path : {"/account", "/account/credentials", "/account/mailbox/mail"}) all += Ask(path, player);
    return all;
}
