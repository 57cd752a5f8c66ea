// A letter in the list: who reads it sees by its colours what is new, and by a gift what still has something in it.
#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/GraphicColorSet.h"
#include "ui/QvrUiClickHandler.h"

class MailListEntry final : public Component, public IQvrUiClickHandler {
public:
    Event<> OnClick;
    void OnQvrClick() override { OnClick(); }

    void SetIsRead(bool isRead) { Set(_isRead, isRead); }
    void SetHasRewardsToCollect(bool hasRewards) { Set(_hasRewardsToCollect, hasRewards); }
    void SetSelected(bool isSelected) { Set(_selected, isSelected); }
    void SetSubject(const std::string& subject) { _subjectText->SetText(subject); }
    void SetDate(const std::string& date) { _dateText->SetText(date); }

    // The setters redraw only on a change, so the starting flags need this first drawing: unread,
    // not selected, no gift.
    void Awake() override { UpdateUi(); }
    FIELDS(MailListEntry, _iconTarget, _unreadIcon, _readIcon, _rewardsRoot, _subjectText, _dateText, _unreadColorSet,
           _readColorSet, _selectedColorSet)

private:
    // The new value is stored before UpdateUi reads the flags. Setting a flag to the value it has
    // costs nothing, so a whole page can be filled in again without repainting entries that stay
    // the same.
    void Set(bool& state, bool isOn) {
        if (std::exchange(state, isOn) != isOn) UpdateUi();
    }
    void UpdateUi() const;

    Ref<Image> _iconTarget;
    Ref<Sprite> _unreadIcon, _readIcon;
    Ref<SceneObject> _rewardsRoot;
    Ref<Label> _subjectText, _dateText;
    Ref<GraphicColorSet> _unreadColorSet, _readColorSet, _selectedColorSet;
    // Change these through Set, as a direct assignment would leave the old colours and icon in
    // place.
    bool _isRead = false, _hasRewardsToCollect = false, _selected = false;
};
