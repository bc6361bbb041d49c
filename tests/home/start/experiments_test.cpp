// In which groups the player is, and who hears of it.
#include <gtest/gtest.h>

#include "engine/data/preferences.h"
#include "home/start/mv_ab_test_controller.h"
#include "sdk/analytics/gravity.h"
#include "sdk/mv.h"
#include "tests/sdk/service.h"

using Mistvale::GravityEngine::Gravity;

namespace {

class Groups : public ServiceTest {
protected:
    Groups() {
        Gravity::vendor = [this](const std::string& operation, const std::string&, const Json::Object& properties) {
            told += operation + Json(properties).Text();
        };
    }
    ~Groups() override {
        Gravity::vendor = nullptr;
        Frame::Reset();
        Preferences::CloseDevice();
    }
    int Ask(StandIn::Fault fault) {
        auto ask = [](Ref<MVABTestController> experiments) -> Task<bool> {
            co_await experiments->Init();
            co_return true;
        };
        auto start = []() -> Task<bool> {
            co_await Mistvale::MV::Init();
            co_return true;
        };
        Await(start());
        service.SetFault(fault);
        Await(ask(experiments));
        return experiments->GetStarterPackNeedShow();
    }

    Ref<MVABTestController> experiments = SceneObject::Create("Experiments")->Add<MVABTestController>();
    std::string told;
};

TEST_F(Groups, ComeFromTheServiceAndGoToTheReports) {
    EXPECT_EQ(Ask(StandIn::Fault::None), 2);
    EXPECT_EQ(told,
              "SetSuperProperties{\"first_pack\":2}SetSuperProperties{\"first_pack\":2,\"first_pack_abTest\":\"B\"}"
              "UserAttributeSet{\"first_pack_abTest\":\"B\"}");
}

TEST_F(Groups, AreNoneWhenNobodyAnswers) {
    EXPECT_EQ(experiments->GetStarterPackNeedShow(), 0);
    EXPECT_EQ(told, "SetSuperProperties{\"first_pack_abTest\":\"A\"}");
    EXPECT_EQ(Ask(StandIn::Fault::ServerError), 0);
    EXPECT_TRUE(experiments->ABGroups.contains("first_pack"));
}

}  // namespace
