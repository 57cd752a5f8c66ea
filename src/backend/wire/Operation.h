// One call of the game server, described once for both sides: the client fills the places of the path with its
// arguments and sends the body, the server reads the same path and body and owes the answer.
//
//   constexpr Operation<GameDataUpdateResponse(Car, Currency)> StartCurrencyContract{
//       HttpVerb::Post, "/game-logic/car/{}/contracts/start/currency/{}"};
//
//   co_await transport.Send(Operations::StartCurrencyContract(car, currency), ct)
//   co_await transport.Send(Operations::CompleteLoginWithEmail({email, code}), ct)      its body comes last
//
// The function's arguments are the places of the path in their order: definitions travel as their ids, ids and texts as
// they are, each escaped as one segment.
#pragma once
#include "backend/wire/Requests.h"
#include "backend/wire/ServerCall.h"
#include "gamedata/json/JsonSerialisation.h"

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
    Keep keep = Keep::Nothing;

    ServerCall<TResponse> operator()(const TPlaces&... places) const
        requires(!HasBody)
    {
        return {verb,         ServerPath::Fill(path, {ServerPath::TextOf(places)...}),
                std::nullopt, queue,
                keep,         std::string(path)};
    }
    ServerCall<TResponse> operator()(const TPlaces&... places, const TBody& body) const
        requires HasBody
    {
        return {verb,
                ServerPath::Fill(path, {ServerPath::TextOf(places)...}),
                JsonSerialisation::Serialise(body),
                queue,
                keep,
                std::string(path)};
    }
};
