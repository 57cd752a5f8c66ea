// Who the player is, and how to get back into the account.
#pragma once
#include "engine/core/Event.h"
#include "model/wire/AccountDto.h"

// The id is fixed at construction, while SetData replaces name, flair and language together.
class Account final : public Object {
public:
    explicit Account(Uuid id) : Id(std::move(id)) {}
    void SetData(const AccountDto& dto);

    const Uuid Id;
    const std::string& Username() const { return _username; }
    const ::Flair& Flair() const { return _flair; }
    ::Language Language() const { return _language; }
    // Raised by SetData after the fields are stored, so listeners read the new values.
    Event<Ref<Account>> OnChange;

private:
    std::string _username;
    ::Flair _flair;
    ::Language _language = ::Language::English;
};

// Apart from Account, with an event of its own, so a change of e-mail doesn't disturb those who
// listen for the name.
class Credentials final : public Object {
public:
    void SetData(const CredentialsDto& dto);

    Event<Ref<Credentials>> OnChange;
    bool HasEmail() const { return _hasEmail; }
    const std::string& EmailHint() const { return _emailHint; }  // the masked address
    bool GuestAccessOnly() const { return !_hasEmail; }

private:
    // Until the first record arrives, the player counts as having guest access only.
    bool _hasEmail = false;
    std::string _emailHint;
};
