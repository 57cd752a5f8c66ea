/*
 * Makes the requests whose district isn't given by the caller: it is looked up from the activity,
 * or from the contract race's activity, and then named as a SpecificDistrict.
 */
#include "app/navigation/DistrictNavReqs.h"

#include "model/DistrictUtilities.h"

CruiseNavReq::Ptr CruiseNavReq::FastTravelTo(Ref<ActivityDefinition> activityDefinition) {
    return InDistrict(&DistrictUtilities::GetDistrictForActivity(*activityDefinition), activityDefinition);
}

RaceNavReq::Ptr RaceNavReq::ForContractRace(Ref<::ContractRace> contractRace) {
    auto& district = DistrictUtilities::GetDistrictForActivity(*contractRace->RaceDefinition);
    return Ptr(new RaceNavReq(SpecificDistrict{&district}, contractRace));
}
