#pragma once

// Can show everything anew when the forge pass begins or ends.
class IResettable {
public:
    virtual ~IResettable() = default;
    virtual void ResetState() = 0;
};
