/*
 * Runs the layers command through its dialog and checks which layers are visible after changing
 * them, cancelling and undoing.
 */
#include "tests/TestHost.h"
#include "tests/TestWindow.h"

TEST(LayerDialog, SwitchesLayersOneByOneOrAllThatAreListed) {
    TestHost host;
    for (const char* name : {"Road axis", "Road edge", "Ground"}) {
        auto layer = std::make_unique<AcDbLayerTableRecord>();
        layer->setName(name);
        layer->setFrozen(layer->name() == "Ground");
        host.Database().layers().add(std::move(layer));
    }
    // The names follow the order of the table's ids, and the expected texts rely on that order.
    const auto shown = [&] {
        std::string names;
        for (const AcDbObjectId& id : host.Database().layers().ids())
            if (const Opened<AcDbLayerTableRecord> layer{id}; !layer->isOff() && !layer->isFrozen())
                names += layer->name() + ';';
        return names;
    };
    const std::string before = "0;Road axis;Road edge;";
    host.Type(
        "layers", "@press allOn", [&] { EXPECT_EQ(shown(), before + "Ground;"); }, "@cancel");
    EXPECT_EQ(shown(), before);
    // The filter leaves only the two road layers listed, so allOff spares 0 and also Ground, which
    // was switched on just before.
    host.Type("layers", "@select layers Ground", "@check layers on", "@set filter road", "@press allOff",
              "@ok");
    EXPECT_EQ(shown(), "0;Ground;");
    host.Type("undo");
    EXPECT_EQ(shown(), before);
}
