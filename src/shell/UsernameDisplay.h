// A player's name, behind the badge of those who make the game.
#pragma once
#include "engine/ui/Label.h"
#include "model/player/Account.h"

class UsernameDisplay final : public Component {
public:
    const std::string& UsernameText() const { return _username; }
    void SetUsernameText(const std::string& username) { Set(_username, username); }
    bool DeveloperBadge() const { return _developerBadge; }
    void SetDeveloperBadge(bool isOn) { Set(_developerBadge, isOn); }

    void SetWithFlair(const std::string& username, const Flair& flair) {
        SetUsernameText(username);
        SetDeveloperBadge(flair.DeveloperBadge);
    }
    void SetFromAccount(const Account& account) { SetWithFlair(account.Username(), account.Flair()); }
    FIELDS(UsernameDisplay, _usernameText, _developerBadgeSpriteName, _username, _developerBadge)

private:
    template<class T>
    void Set(T& part, const T& value) {
        if (part == value) return;
        part = value;
        Refresh();
    }
    void Refresh();
    Ref<Label> _usernameText;
    std::string _developerBadgeSpriteName;
    std::string _username;
    bool _developerBadge = false;
};
