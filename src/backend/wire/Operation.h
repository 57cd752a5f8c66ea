// One call of the game server, described once for both sides: the client fills the places of the path with its
// arguments and sends the body, the server reads the same path and body and owes the answer.
//
//   constexpr Operation<GameDataUpdateResponse(Car, Currency)> StartCurrencyContract{
//       HttpVerb::Post, "/game-logic/car/{}/contracts/start/currency/{}"};
//
// The function's arguments are the places of the path in their order: definitions travel as their ids, ids and texts as
// they are, each escaped as one segment.
#pragma once
#include <string_view>

#include "backend/wire/Requests.h"

enum class HttpVerb { Get, Post, Delete };
ENUM_NAMES(HttpVerb, Get, Post, Delete)

// Calls wait for each other in a queue, so that the server sees them in their order; those that only report something
// may overtake.
enum class Queue { Serial, Concurrent };

template<class TCall, class TBody = Requests::Nothing>
struct Operation;

template<class TResponse, class... TPlaces, class TBody>
struct Operation<TResponse(TPlaces...), TBody> {
    using Response = TResponse;
    using Body = TBody;
    static constexpr bool HasBody = !std::is_same_v<TBody, Requests::Nothing>;

    HttpVerb verb;
    std::string_view path;
    Queue queue = Queue::Serial;
};
