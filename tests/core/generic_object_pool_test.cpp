#include "core/generic_object_pool.h"

#include "tests/engine/object/world.h"

namespace {

struct Spark : Component, IPoolable {
    int left = 0, returned = 0;
    void onExitPool() override { ++left; }
    void onEnterPool() override { ++returned; }
};

using Pools = WorldTest;

TEST_F(Pools, LendWhatCameBackFirstAndMakeOnlyWhatIsMissing) {
    auto object = SceneObject::Create("Sparks");
    object->SetActive(false);
    auto pool = object->Add<GenericObjectPool<Spark>>();
    pool->prefab = SceneObject::CreateTemplate("Spark")->Add<Spark>();
    pool->numOfObjectsAtStart = 2;
    object->SetActive(true);
    ASSERT_EQ(GenericObjectPool<Spark>::instance, pool);
    EXPECT_EQ(object->ChildCount(), 2);

    const auto first = pool->Get(), second = pool->Get();
    EXPECT_TRUE(pool->Get());
    EXPECT_EQ(object->ChildCount(), 3);
    EXPECT_TRUE(first->Object()->IsActive());
    pool->ReturnToPool(second);
    pool->ReturnToPool(first);
    EXPECT_FALSE(second->Object()->IsActive());
    EXPECT_EQ(pool->Get(), second);
    EXPECT_EQ(second->left, 2);
    EXPECT_EQ(second->returned, 2);
    EXPECT_EQ(object->ChildCount(), 3);
}

}  // namespace
