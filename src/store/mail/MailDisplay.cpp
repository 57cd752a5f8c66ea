/*
 * Shows one mail with its subject, date, body and rewards. Setup binds the mail and subscribes to
 * its changes, and both Setup and the subscription lead to UpdateUi, which writes the mail's
 * present state into the labels and roots. The reward cards are rebuilt only when the list of
 * rewards differs from the one on display.
 */
#include "store/mail/MailDisplay.h"

#include "foundation/D.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "gamedata/GameDatabase.h"
#include "model/RewardUtility.h"
#include "ui/texts/CommonLocalization.h"

REGISTER_TYPE(MailDisplay);

void MailDisplay::Setup(const Ref<Mail>& mail) {
    // Handing in the mail that is already bound only redraws it, without intro or new
    // subscription, so the mailbox screen can call this on each of its own redraws.
    if (_boundMail != mail) {
        UiAnimationUtility::QueueIntroAnimation(Owner(), *_showAnimation);
        _boundMail = mail;
        _mailChanged = mail->Changed.Subscribe([this](const auto&) { UpdateUi(); });
    }
    UpdateUi();
}

// With the binding gone, the next Setup treats even the same mail as new: it plays the intro and
// subscribes again.
void MailDisplay::OnDisable() {
    _mailChanged.End();
    _boundMail = {};
}

void MailDisplay::ShowNothing() {
    D::Warn("MailDisplay is not bound to any mail..!");
    for (const auto& label : {_subjectText, _dateText, _bodyText}) label->SetText("No Email");
    _rewardsRoot->SetActive(false);
    _mailManagementRoot->SetActive(false);
    ShowRewards({});
}

void MailDisplay::UpdateUi() {
    if (!_boundMail) return ShowNothing();
    const auto& mail = *_boundMail;
    _subjectText->SetText(mail.Subject());
    _bodyText->SetText(mail.Body());
    _dateText->SetText(GameDatabase::First<CommonLocalization>().DateAndTime.LocalizePointInTime(
        mail.ReceivedAt(), _timeSincePostedAndFullDateFormatted));
    _rewardsRoot->SetActive(mail.HasRewards());
    _rewardCollectRoot->SetActive(mail.RewardsAwaitingCollection());
    // A gift still waiting shows the collect root and hides the management root with it; once
    // collected, the collected root and the management root show. A mail without rewards shows the
    // management root alone.
    _rewardCollectedRoot->SetActive(mail.HasRewards() && !mail.RewardsAwaitingCollection());
    _mailManagementRoot->SetActive(!mail.RewardsAwaitingCollection());
    ShowRewards(mail.AttachedRewards());
}

void MailDisplay::ShowRewards(const RewardList& attached) {
    auto rewards = RewardUtility::UngroupCurrencyBundleRewards(attached);
    // Null entries must go before the comparison and before the loop below, which dereferences
    // each reward.
    std::erase(rewards, nullptr);
    if (RewardUtility::RewardListsAreTheSame(rewards, _rewardsBeingDisplayed)) return;
    for (const auto& container : std::exchange(_rewardContainers, {})) Destroy(&container->Owner());
    const FallbackQueryResolver resolver;
    const ItemContainers cards(*_rewardContainerTemplate, *_itemDisplayTemplateSet, resolver);
    for (const auto& reward : rewards) _rewardContainers.emplace_back(&cards.Add(*reward));
    // Moved last, because the loop above still reads the list.
    _rewardsBeingDisplayed = std::move(rewards);
}
