#pragma once
#include "engine/object/component.h"

class Label;
struct WeeklyResult;

// A week's rank and points.
class WeeklyResultItem : public Component {
public:
    Ref<Label> weekField, rankField, pointsField;  // set by the scene; the first may be absent

    void SetData(int week, int rank, int points);
    void SetData(const WeeklyResult& result);
};
