// Requests that lead into a district, or to something else to do in the one where the player is.
#pragma once
#include <variant>

#include "app/navigation/AprilFools.h"
#include "app/navigation/QvrNavigationRequest.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "model/player/Contract.h"

struct ActiveDistrict {};  // where the player is: only inside a district does it mean anything
// Names its district outright, so unlike ActiveDistrict it can be used from outside any district.
struct SpecificDistrict {
    Ref<::DistrictDefinition> DistrictDefinition;
};
using BaseTargetDistrict = std::variant<ActiveDistrict, SpecificDistrict>;

// What requests into a district share. The target is only stored here: ActiveDistrict carries no
// district, so whoever handles the request has to work out which one it means.
struct BaseDistrictNavReq : QvrNavigationRequest {
    BaseTargetDistrict TargetDistrict;

protected:
    // Protected, so a target can be set only through the derived requests, whose factories decide
    // which of the two kinds they allow.
    explicit BaseDistrictNavReq(BaseTargetDistrict targetDistrict) : TargetDistrict(targetDistrict) {}
};

// Free driving, in a named district or the present one. Instances come from the factories alone
// and are handed out as pointers to const, so a request can be shared without changing on the way.
class CruiseNavReq final : public BaseDistrictNavReq {
public:
    using Ptr = std::shared_ptr<const CruiseNavReq>;
    // The constructor is private and std::make_shared couldn't reach it, hence the plain new.
    // Without a fastTravelTo the target stays null.
    static Ptr InDistrict(Ref<DistrictDefinition> districtDefinition, Ref<ActivityDefinition> fastTravelTo = {}) {
        return Ptr(new CruiseNavReq(SpecificDistrict{districtDefinition}, fastTravelTo));
    }
    // Leaves the fast travel target null, so it asks for no particular place.
    static Ptr InActiveDistrict() { return Ptr(new CruiseNavReq(ActiveDistrict{}, {})); }
    static Ptr FastTravelTo(Ref<ActivityDefinition> activityDefinition);  // in whichever district has it

    const Ref<ActivityDefinition> FastTravelTarget;  // where the car is put, if anywhere in particular

private:
    CruiseNavReq(BaseTargetDistrict targetDistrict, Ref<ActivityDefinition> fastTravelTarget)
        : BaseDistrictNavReq(targetDistrict), FastTravelTarget(fastTravelTarget) {}
};

// Has the same two ways in as a cruise but carries nothing beyond the district.
class PhotoModeNavReq final : public BaseDistrictNavReq {
public:
    using Ptr = std::shared_ptr<const PhotoModeNavReq>;
    static Ptr InDistrict(Ref<DistrictDefinition> districtDefinition) {
        return Ptr(new PhotoModeNavReq(SpecificDistrict{districtDefinition}));
    }
    static Ptr InActiveDistrict() { return Ptr(new PhotoModeNavReq(ActiveDistrict{})); }

private:
    using BaseDistrictNavReq::BaseDistrictNavReq;
};

// Names a specific district, found from the race itself, so a race can be requested from anywhere
// and not just from inside its district.
class RaceNavReq final : public BaseDistrictNavReq {
public:
    using Ptr = std::shared_ptr<const RaceNavReq>;
    static Ptr ForContractRace(Ref<::ContractRace> contractRace);  // throws where no district has the race

    const Ref<::ContractRace> ContractRace;

private:
    RaceNavReq(BaseTargetDistrict targetDistrict, Ref<::ContractRace> contractRace)
        : BaseDistrictNavReq(targetDistrict), ContractRace(contractRace) {}
};

// Carries the contract and can be made for the active district only, so it makes sense just while
// the player is in one.
class CompleteContractNavReq final : public BaseDistrictNavReq {
public:
    using Ptr = std::shared_ptr<const CompleteContractNavReq>;
    static Ptr InActiveDistrict(Ref<::Contract> contract) { return Ptr(new CompleteContractNavReq(contract)); }

    const Ref<::Contract> Contract;

private:
    explicit CompleteContractNavReq(Ref<::Contract> contract)
        : BaseDistrictNavReq(ActiveDistrict{}), Contract(contract) {}
};

// Not a BaseDistrictNavReq although it leads into a district: RequestAs with that base gives none
// for it, so it has to be asked for by its own type. Making one only stores the values and leaves
// the static state of AprilFools as it was.
struct CruiseWithAprilFoolsCarNavReq final : QvrNavigationRequest {
    CruiseWithAprilFoolsCarNavReq(Ref<::CarDefinition> carDefinition, AprilFools::DriveMode driveMode,
                                  Ref<::DistrictDefinition> districtDefinition, PosAndRot spawn)
        : CarDefinition(carDefinition), DriveMode(driveMode), DistrictDefinition(districtDefinition), Spawn(spawn) {}
    // The leading :: is needed because the member has the same name as its type and hides it
    // inside the struct.
    Ref<::CarDefinition> CarDefinition;
    AprilFools::DriveMode DriveMode;
    Ref<::DistrictDefinition> DistrictDefinition;
    PosAndRot Spawn;
};

// Back to the player's own car, where the other one was taken.
struct ExitAprilFoolsCruiseNavReq final : QvrNavigationRequest {
    // The place is copied from AprilFools::Spawn at this moment. Make the request while that still
    // holds the wanted place; later changes to it don't reach the request.
    explicit ExitAprilFoolsCruiseNavReq(Ref<::DistrictDefinition> districtDefinition)
        : DistrictDefinition(districtDefinition), Spawn(AprilFools::Spawn) {}
    Ref<::DistrictDefinition> DistrictDefinition;
    PosAndRot Spawn;
};
