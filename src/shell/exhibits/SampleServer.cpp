#include "shell/exhibits/SampleServer.h"

#include "foundation/LocalizedValue.h"
#include "foundation/QvrTime.h"
#include "gamedata/GameDatabase.h"
#include "model/metagame/MailDefinition.h"
#include "shell/exhibits/SamplePlayer.h"

namespace {

MailDto Letter(int number, const char* definition, TimeSpan age, bool isRead, bool isCollected) {
    const auto* authored = GameDatabase::Lookup<MailDefinition>(definition);
    MailDto mail{.Id = Uuid("mail-" + std::to_string(number)), .Read = isRead, .CreatedAt = QvrTime::UtcNow() - age};
    const auto& letter = authored->In(LocalizedValueSettings::DefaultLanguageForGetValue());
    mail.Content = {letter.Subject, letter.Body, authored->AttachedRewards};
    mail.RewardsAwaitingCollection = !isCollected;
    return mail;
}

std::vector<MailDto> Letters() {
    using std::chrono::days, std::chrono::minutes;
    return {
        Letter(1, "mail_crown_talk", minutes(1), false, false), Letter(2, "mail_fog", days(3), true, false),
        Letter(3, "mail_crown_talk", days(9), true, true),      Letter(4, "mail_first_contract", days(14), true, true),
        Letter(5, "mail_fog", days(15), false, false),          Letter(6, "mail_crown_talk", days(23), true, true),
        Letter(7, "mail_first_car", days(25), true, true),      Letter(8, "mail_fog", days(40), true, true),
        Letter(9, "mail_first_car", days(80), true, true)};
}

}  // namespace

Task<> SampleServer::SendCall(ServerCall<RestApiResponse> call, const TypeTable&, RestApiResponse& response,
                              CancelToken) {
    if (auto* session = dynamic_cast<StartNewSessionResponse*>(&response)) {
        session->SessionId = "sample";
        session->Account.Language = LocalizedValueSettings::DefaultLanguageForGetValue();
        session->GameData = SamplePlayerData();
        session->MailboxStats = {.UnreadCount = 2, .TotalCount = 9, .RewardsAwaitingCollectionCount = 3};
    } else if (auto* mailbox = dynamic_cast<GetMailResponse*>(&response)) {
        mailbox->Mails = Letters();
    } else if (auto* read = dynamic_cast<MailModifiedResponse*>(&response)) {
        for (const auto& letter : Letters())
            if (call.path.contains(letter.Id.Id())) read->Mail = letter;
        read->Mail.Read = true;
    }
    co_return;
}
