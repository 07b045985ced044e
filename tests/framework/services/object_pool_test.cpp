/*
 * Runs ObjectPool and GlobalPool against live scene objects. A pool hands out an inactive object
 * from its list and adds one when none is free, so a caller claims an object by activating it.
 * Objects come back through IPooled, or together when a level-ending event is fired. GlobalPool
 * picks the pool by item and passes the request on.
 */
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "gameplay/items/global_pool.h"
#include "world.h"

class ObjectPoolTest : public WorldTest {
protected:
    ObjectPool& AddPool(const char* name) {
        auto& pool = SceneObject::Create(name).AddComponent<ObjectPool>();
        pool.objectInstance = &SceneObject::Create(std::string(name) + " original");
        return pool;
    }
};

TEST_F(ObjectPoolTest, GivesOutWhatIsOff) {
    ObjectPool& pool = AddPool("drinks");
    SceneObject* const first = pool.GetFromPool();
    EXPECT_FALSE(first->IsActiveSelf());
    EXPECT_EQ(pool.GetFromPool(), first);  // nobody has taken it yet
    // The argument excludes first although it is still inactive, which forces a second object into
    // the list.
    SceneObject* const second = pool.GetFromPool({first});
    EXPECT_NE(second, first);

    first->SetActive(true);
    EXPECT_EQ(pool.GetFromPool(), second);
    EXPECT_EQ(pool.listOfObjects.size(), 2u);
    EXPECT_EQ(pool.AddToPoolAndReturn(0), nullptr);

    // Moved out of the pool's object first, so that ReturnToPool has to restore the parent as well
    // as switch the object off.
    first->SetParent(nullptr);
    first->GetComponent<ObjectPool::IPooled>()->ReturnToPool();
    EXPECT_FALSE(first->IsActiveSelf());
    EXPECT_EQ(first->Parent(), &pool.Object());

    first->Destroy();
    // The frame lets the destruction take effect; the list then shrinks from two to one.
    RunFrame();
    EXPECT_EQ(pool.GetFromPool(), second);
    EXPECT_EQ(pool.listOfObjects.size(), 1u);
}

TEST_F(ObjectPoolTest, EverythingIsFreeAfterALevel) {
    ObjectPool& pool = AddPool("drinks");
    // Activating inside the loop matters: an untouched object would be handed out again and the
    // list would stay at one.
    for (int i = 0; i < 3; i++) pool.GetFromPool()->SetActive(true);
    EventsController::Fire(Game_Clear{});
    for (const Ref<SceneObject>& object : pool.listOfObjects) EXPECT_FALSE(object->IsActiveSelf());
    pool.GetFromPool()->SetActive(true);
    EventsController::Fire(GameForceQuitEvent{});
    EXPECT_FALSE(pool.listOfObjects[0]->IsActiveSelf());

    // A disabled pool no longer reacts to the event, so the object stays on.
    pool.SetEnabled(false);
    pool.listOfObjects[0]->SetActive(true);
    EventsController::Fire(Game_Clear{});
    EXPECT_TRUE(pool.listOfObjects[0]->IsActiveSelf());
}

TEST_F(ObjectPoolTest, FindsThePoolOfAnItemByItsName) {
    auto& pools = SceneObject::Create("pools").AddComponent<GlobalPool>();
    ObjectPool& drinks = AddPool("drinks");
    // Both entries have the same key; the first one in the list wins.
    pools.objectPools = {{ItemSpecifier("Tea"), &drinks}, {ItemSpecifier("Tea"), &AddPool("others")}};
    EXPECT_EQ(pools.GetFromPool(ItemSpecifier("Tea")), drinks.GetFromPool());
    EXPECT_EQ(pools.GetFromPool(ItemSpecifier("Soup")), nullptr);
}
