/*
 * Checks who hears a published message: handlers for its type or a base of it, and a task waiting
 * for the next one. Cancelling ends such a wait, and the end of an owner ends its subscription.
 */
#include <gtest/gtest.h>

#include "engine/frame/App.h"
#include "foundation/EventHub.h"

namespace {

struct Message {
    virtual ~Message() = default;
};
struct Bought : Message {
    int price = 0;
    explicit Bought(int price) : price(price) {}
};

TEST(EventHub, TellsThoseWhoAskedForTheTypeOrItsBase) {
    App::Reset();
    EventHub<Message> hub;
    std::vector<std::string> heard;
    auto& object = SceneObject::Create("Subscriber");
    auto shared = std::make_shared<int>();
    hub.Subscribe(&object, [&](const Message&) { heard.push_back("any"); });
    hub.Subscribe(shared, [&](const Bought& bought) { heard.push_back(std::to_string(bought.price)); });
    const auto next = hub.OnInvokeAsync<Bought>(&object);
    CancelSource cancel;
    const auto cancelled = hub.OnInvokeAsync<Bought>(&object, cancel.get_token());
    cancel.request_stop();
    EXPECT_TRUE(cancelled.WasCancelled());
    cancelled.MarkObserved();

    hub.Publish(Bought(7));
    hub.Publish(Message());
    // Bought(7) reaches both handlers in the order they subscribed; the plain Message reaches only
    // the one for the base.
    EXPECT_EQ(heard, (std::vector<std::string>{"any", "7", "any"}));
    EXPECT_EQ(next.Result().price, 7);

    heard.clear();
    shared.reset();
    hub.Publish(Bought(8));
    Destroy(&object);
    hub.Publish(Bought(9));
    // The one entry is from Bought(8): the shared owner was gone before it, and the object before
    // Bought(9).
    EXPECT_EQ(heard, (std::vector<std::string>{"any"}));
    App::Reset();
}

}  // namespace
