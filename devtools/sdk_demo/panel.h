#pragma once
#include "devtools/sdk_demo/row.h"

namespace Mistvale::Demo {

// A page of the demo: rows from the top down.
class Panel : public Component {
public:
    // Set by the scene.
    Ref<Label> title;
    Ref<SceneObject> layout;
    Ref<Row> row;  // copied for each new one

    Ref<Row> AddRow(const std::string& rowTitle, const std::string& content = "");
    // Makes room for a new list in the place of the last one.
    void RemoveRowsBelow(Ref<Row> last);
};

}  // namespace Mistvale::Demo
