// When the player last looked at the news. It is kept on the device, for each game server.
#pragma once
#include "engine/core/Event.h"
#include "foundation/QvrTime.h"

class NewsFeedState {
public:
    static constexpr const char* FileName = "NewsFeedState";

    Event<> OnChange;
    DateTime LastLook = NoDate;

    // On a first start nothing old is news.
    static NewsFeedState Create() {
        NewsFeedState state;
        state.LastLook = QvrTime::UtcNow();
        return state;
    }
    // With the date of the newest item. A feed that is empty in the current language has none: what was seen stays
    // seen.
    void MarkFeedAsSeen(DateTime date) {
        LastLook = std::max(LastLook, date);
        OnChange();
    }
    FIELDS(NewsFeedState, LastLook)
};
