#include "ui/motion/searching_text_changer.h"

#include "core/localization/localization.h"
#include "engine/ui/label.h"

void SearchingTextChanger::OnEnabled() {
    timer = 0;
    index = 0;
    UpdateText();
}

void SearchingTextChanger::OnFrame() {
    timer += Time::UnscaledDelta();
    if (timer < interval) return;
    timer = 0;
    index = (index + 1) % states.size();
    UpdateText();
}

void SearchingTextChanger::UpdateText() {
    if (auto label = Get<Label>())
        label->SetText(Quillon::Distribution::Localization::GetTranslation("findingMatch_searching") + states[index]);
}
