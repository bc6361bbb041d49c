#pragma once
#include "devtools/sdk_demo/test_manager.h"
#include "sdk/mv.h"

namespace Mistvale::Demo {

// Tries out one feature of the SDK, on a page of its own. The page is built once the SDK has started.
class AbstractTest : public Component {
public:
    void OnStarted() override {
        MV::OnInitialize([test = Ref<AbstractTest>(this)] {
            if (test) test->CreateTest();
        });
    }

protected:
    virtual void CreateTest() = 0;
};

}  // namespace Mistvale::Demo
