// Shortcuts for those who work on the game: items, levels, money, cars and contracts without driving for them. The
// server decides whom it lets. Only development builds have the button.
#pragma once
#include "garage/GarageState.h"

class GarageDeveloperMenu {
public:
    GarageDeveloperMenu(Ref<GameServerClient> client, Ref<GarageState> garageState, CancelToken ct)
        : _client(client), _garageState(garageState), _ct(std::move(ct)) {}
    Task<> Run();  // until the garage is to go on

private:
    enum class Menu { Closed, Root, Contracts, UberContracts, DistrictKeyContracts };
    struct Option {
        std::string Text;
        std::function<Task<Menu>()> Choose;
    };
    Task<Menu> Ask(std::string title, std::string body, std::vector<Option> options, Option back);
    Task<Menu> Show(Menu menu);
    Task<Menu> RootMenu();
    Task<Menu> ContractsMenu();
    Task<Menu> UberContractsMenu();
    Task<Menu> DistrictKeyContractMenu();
    Task<Menu> DistrictKeyContractSelectKeyMenu(Ref<DistrictDefinition> district);
    Task<> Import();

    Option Does(std::string text, Menu next, std::function<Task<>()> work) const;  // the player waits for it
    static Option Opens(std::string text, Menu menu) {
        return {std::move(text), [menu] { return Finished(Menu(menu)); }};
    }
    const Ref<Car>& ActiveCar() const { return _client->GameData().ActiveCar(); }

    Ref<GameServerClient> _client;
    Ref<GarageState> _garageState;
    CancelToken _ct;
};
