#pragma once
#include "engine/object/component.h"

namespace Mistvale {

// The one object on which the SDK's routines run when no scene object owns them. It lives
// through all scenes; if it is destroyed all the same, the next use makes a new one.
class CoroutineRunner : public Component {
public:
    static Ref<CoroutineRunner> Runner();

    static RoutineHandle StartCoroutine(Routine routine) { return Runner()->Start(std::move(routine)); }
    static void StopCoroutine(RoutineHandle handle) { handle.Stop(); }
    static void StopAllCoroutines() { Runner()->StopAllRoutines(); }
};

}  // namespace Mistvale
