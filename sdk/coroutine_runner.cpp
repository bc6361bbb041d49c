/*
 * Makes the runner when it is first asked for: a static reference is tested at each call, and only
 * an empty one gets a new object.
 */
#include "sdk/coroutine_runner.h"

#include "engine/object/scene.h"

namespace Mistvale {

Ref<CoroutineRunner> CoroutineRunner::Runner() {
    static Ref<CoroutineRunner> runner;
    if (!runner) {
        auto object = SceneObject::Create("CoroutineRunner");
        runner = object->Add<CoroutineRunner>();
        Scene::KeepThroughLoads(object);
    }
    return runner;
}

}  // namespace Mistvale
