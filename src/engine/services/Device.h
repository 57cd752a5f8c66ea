// What the program runs on.
#pragma once
#include <optional>
#include <string>

enum class InternetReachability { NotReachable, CarrierDataNetwork, LocalAreaNetwork };

class Device {
public:
    static std::string Model();
    static std::string Name();
    static std::string Type() { return "Desktop"; }
    static std::string OperatingSystem();
    static int ProcessorCount();
    static int ProcessorFrequency();  // MHz, 0 where nobody knows
    static std::string ProcessorType();
    static int SystemMemorySize();  // MB
    // Of the first graphics card: its maker's number on PCI, and its own memory in MB; 0 where there is none, or its
    // driver does not tell.
    static int GraphicsVendorId();
    static int GraphicsMemorySize();

    static InternetReachability Internet();
    static std::string SystemLanguage();          // "pt-BR"; "en" where the system has none
    static std::optional<float> BatteryCharge();  // 0 to 1, where there is a battery
    static bool IsCharging();
};
