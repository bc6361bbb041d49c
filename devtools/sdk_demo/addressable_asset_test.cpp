#include "devtools/sdk_demo/feature_tests.h"
#include "devtools/sdk_demo/image_modal.h"
#include "engine/draw/sprite.h"
#include "engine/ui/input_field.h"

namespace Mistvale::Demo {

void AddressableAssetTest::CreateTest() {
    auto row = TestManager::Instance->CreateTest("Addressable Assets Test")->AddRow("Load Sprite");
    auto address = row->AddField();
    address->SetText("icons/megaphone");
    row->AddButton("Test", [row, address] {
        if (auto sprite = Sprite::Find(address->Text()))
            ImageModal::Instance->Show(sprite);
        else
            row->SetContent("Nothing has this address.");
    });
}

}  // namespace Mistvale::Demo
