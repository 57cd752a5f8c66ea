/*
 * Takes over received account records and tells listeners only when something differs.
 */
#include "model/player/Account.h"

void Account::SetData(const AccountDto& dto) {
    // Compared before the fields are overwritten; afterwards no difference could be found.
    const bool isNew = _username != dto.Username || !(_flair == dto.Flair) || _language != dto.Language;
    _username = dto.Username;
    _flair = dto.Flair;
    _language = dto.Language;
    if (isNew) OnChange(this);
}

void Credentials::SetData(const CredentialsDto& dto) {
    const bool isNew = _hasEmail != dto.HasEmail || _emailHint != dto.EmailHint;
    _hasEmail = dto.HasEmail;
    _emailHint = dto.EmailHint;
    if (isNew) OnChange(this);
}
