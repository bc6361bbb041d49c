#include "devtools/sdk_demo/row.h"

#include <algorithm>

#include "engine/ui/controls.h"
#include "engine/ui/input_field.h"
#include "engine/ui/label.h"

namespace Mistvale::Demo {

void Row::SetContent(const std::string& text) { content->SetText(text); }

Ref<Button> Row::AddButton(const std::string& label, std::function<void()> onClick) {
    auto made = Instantiate(button, Ref<SceneObject>(Object()));
    made->Object()->name = label;
    auto words = made->Object()->GetInChildren<Label>(SceneObject::Inactive::Included);
    words->SetText(label);
    made->onClick.Add(this, [this] { SetContent(""); });
    made->onClick.Add(this, std::move(onClick));
    // Long words make a long button.
    auto rect = made->Get<UiRect>();
    const float wished = TextLayout::Measure(label, words->Format(), 1e6f).x + 44;
    rect->SetSize({std::max(rect->Size().x, wished), rect->Size().y});
    PutInLine(*rect);
    return made;
}

Ref<InputField> Row::AddField() {
    auto made = Instantiate(field, Ref<SceneObject>(Object()));
    PutInLine(*made->Get<UiRect>());
    return made;
}

void Row::PutInLine(UiRect& control) {
    constexpr float gap = 20;
    control.Object()->SetActive(true);
    control.SetAnchoredPosition({nextControl, control.AnchoredPosition().y});
    nextControl += control.Size().x + gap;
    content->Get<UiRect>()->Stretch(nextControl, 12, gap, 6);
}

}  // namespace Mistvale::Demo
