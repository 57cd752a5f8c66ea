/*
 * Keeps a level's header at the left edge of the scrolled view while its contracts pass, within
 * the range Setup gives it.
 */
#include "contracts/offers/ContractLevelHeader.h"

#include "foundation/TextFormat.h"

REGISTER_TYPE(ContractLevelHeader);

void ContractLevelHeader::Awake() {
    _scrollRect->OnValueChanged.Add(this, [this](Vec2) { UpdatePos(); });
}

void ContractLevelHeader::Setup(int levelIndex, bool locked, float minPos, float maxPos) {
    _levelTitle->SetText(FormatText(TextOf(_levelShortFormattedLocale), levelIndex + 1));
    for (const auto& element : _unlockedElements) element->SetActive(!locked);
    for (const auto& element : _lockedElements) element->SetActive(locked);
    if (const auto& colours = locked ? _lockedColorSet : _unlockedColorSet) colours->Apply();
    _minPos = minPos;
    _maxPos = maxPos;
    UpdatePos();
}

void ContractLevelHeader::UpdatePos() {
    // A view 800 wide with its content at -1000 has its edge at 600. With _minPos 200 and _maxPos
    // 900 the header sits at 600; at an edge of 1000 it stops at 900.
    const float leftEdge = -_scrollRect->View().Size().x / 2 - _scrollRect->Content->Owner().LocalPosition().x;
    const Vec3 place = Owner().LocalPosition();
    // If _maxPos is below _minPos, _minPos wins, being applied last.
    const float x = std::max(_minPos, std::min(_maxPos, leftEdge));
    Owner().SetLocalPosition({x, place.y, place.z});
    if (_line) _line->SetSize(0, _maxPos < 0 ? 0 : _maxPos + _contractWidth - x);  // a level may have none to show
}
