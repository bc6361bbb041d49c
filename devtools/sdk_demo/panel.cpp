#include "devtools/sdk_demo/panel.h"

#include "engine/ui/label.h"
#include "engine/ui/layout.h"

namespace Mistvale::Demo {

Ref<Row> Panel::AddRow(const std::string& rowTitle, const std::string& content) {
    auto made = Instantiate(row, layout);
    made->Object()->name = rowTitle;
    made->title->SetText(rowTitle);
    made->SetContent(content);
    layout->Get<LayoutGroup>()->LayOutSoon();
    return made;
}

void Panel::RemoveRowsBelow(Ref<Row> last) {
    while (layout->ChildCount() > last->Object()->SiblingIndex() + 1) Destroy(layout->Child(layout->ChildCount() - 1));
    layout->Get<LayoutGroup>()->LayOutSoon();
}

}  // namespace Mistvale::Demo
