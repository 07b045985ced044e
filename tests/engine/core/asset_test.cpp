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
    Files::CreateFolder(folder + "/vehicles");
    Files::Write(folder + "/vehicles/Old.json", R"({"class": "Bus", "seats": 9})");
    Files::Write(folder + "/vehicles/New.json", R"({"class": "Bus", "replacement": "vehicles/old"})");
    Files::Write(folder + "/vehicles/Wrong.json", R"({"class": "Asset"})");
    Resources::SetRoot(folder);
    const Vehicle* bus = Assets::Load<Vehicle>("vehicles/new");
    ASSERT_TRUE(bus);
    EXPECT_EQ(bus->Wheels(), 6);
    EXPECT_EQ(dynamic_cast<const Bus&>(*bus).replacement->seats, 9);
    EXPECT_EQ(bus->Name(), "New");
    EXPECT_THROW(Assets::Load<Vehicle>("vehicles/wrong"), DataError);
}
