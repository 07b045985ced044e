/*
 * Checks that an asset file can choose its class when it is loaded through a base type. Vehicle is
 * abstract, so loading a Bus as a Vehicle depends on the "class" in the file.
 */
#include "engine/core/asset.h"

#include "engine/core/register.h"
#include "world.h"

namespace {

class Vehicle : public Asset {
public:
    int seats = 1;
    virtual int Wheels() const = 0;

    DESCRIBE(Vehicle, (Asset), (seats))
};
class Bus : public Vehicle {
public:
    Ref<Vehicle> replacement;
    int Wheels() const override { return 6; }

    DESCRIBE(Bus, (Vehicle), (replacement))
};
REGISTER(Vehicle);
REGISTER(Bus);

}  // namespace

TEST_F(WorldTest, AnAssetFileMayNameItsClass) {
    WriteData("vehicles/Old.json", R"({"class": "Bus", "seats": 9})");
    // The reference and the loads below write the path in lower case, while the file has a
    // capital; Name() keeps the file's own spelling.
    WriteData("vehicles/New.json", R"({"class": "Bus", "replacement": "vehicles/old"})");
    // Asset is the base of Vehicle and not a kind of it, so loading this as a Vehicle must throw.
    WriteData("vehicles/Wrong.json", R"({"class": "Asset"})");
    const Vehicle* bus = Assets::Load<Vehicle>("vehicles/new");
    ASSERT_TRUE(bus);
    EXPECT_EQ(bus->Wheels(), 6);
    EXPECT_EQ(dynamic_cast<const Bus&>(*bus).replacement->seats, 9);
    EXPECT_EQ(bus->Name(), "New");
    EXPECT_THROW(Assets::Load<Vehicle>("vehicles/wrong"), DataError);
}
