/*
 * Paints a list entry from its three flags, where selection outranks the read state for the
 * colours and also brings the read icon.
 */
#include "store/mail/MailListEntry.h"

REGISTER_TYPE(MailListEntry);

void MailListEntry::UpdateUi() const {
    (_selected ? _selectedColorSet : _isRead ? _readColorSet : _unreadColorSet)->Apply();
    _iconTarget->SetSprite((_isRead || _selected ? _readIcon : _unreadIcon).Get());
    _rewardsRoot->SetActive(_hasRewardsToCollect);
}
