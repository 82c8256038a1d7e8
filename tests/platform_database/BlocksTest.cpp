/*
 * Checks what a block reference shows: the contents of its block, moved by the block's origin and
 * then scaled, turned and placed, also through several levels. The tests cover which colour and
 * layer the contents take from the reference, nesting that never ends or goes too deep,
 * attributes, and the move to another drawing. The fixture gives each test a drawing with an empty
 * block, which the test fills before it looks at the strokes or the box of a reference.
 */
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "tests/platform_database/Picture.h"

#include <numbers>

namespace {

constexpr double Pi = std::numbers::pi;

class Blocks : public testing::Test {
protected:
    AcDbObjectId addLayer(std::string_view name, int colour) {
        auto layer = std::make_unique<AcDbLayerTableRecord>();
        layer->setName(name);
        layer->setColour(colour);
        return drawing.layers().add(std::move(layer));
    }

    // Must come before the block, which is created in it.
    AcDbDatabase drawing;
    AcDbObjectId block = AddBlock(drawing, "MARK");
};

TEST_F(Blocks, ShowTheirContentsAtThePlaceOfTheReference) {
    Opened<AcDbBlockTableRecord>(block)->setOrigin({1, 0});
    AddTo<AcDbLine>(block, AcGePoint3d{1, 0, 0}, AcGePoint3d{3, 0, 0});
    const AcDbObjectId outer = AddBlock(drawing, "POST");
    auto inner = std::make_unique<AcDbBlockReference>(AcGePoint3d{5, 0, 0}, block);
    inner->setRotation(Pi / 2);
    AddTo(outer, std::move(inner));

    AcDbBlockReference reference({100, 100, 0}, outer);
    reference.setScale(10);
    // The origin at (1, 0) makes the line run from 0 to 2. The inner reference turns it upright at
    // x = 5, and the outer one scales by 10 and adds 100, which gives x = 150 and y from 100 to
    // 120.
    ExpectBox(reference, {150, 100}, {150, 120});
    reference.setRotation(Pi);
    ExpectBox(reference, {50, 80}, {50, 100});
}

TEST_F(Blocks, ColourAndLayerFollowTheReference) {
    const AcDbObjectId own = addLayer("OWN", 5);
    const AcDbObjectId signs = addLayer("SIGNS", 3);
    for (const int colour : {ColourByBlock, ColourByLayer, 1})
        for (const AcDbObjectId& layer : {drawing.layers().find("0"), own}) {
            auto line = std::make_unique<AcDbLine>();
            line->setColour(colour);
            line->setLayer(layer);
            AddTo(block, std::move(line));
        }
    AcDbBlockReference reference({0, 0, 0}, block);
    reference.setLayer(signs);

    const Picture picture(reference);
    // The order is that of the loops above. Colour by block becomes 3, the colour of the layer
    // SIGNS, since the reference has no colour of its own. Colour by layer is left as it is, to be
    // looked up in the stroke's layer. Only contents on layer 0 move to the layer of the
    // reference; those on OWN stay there.
    const struct {
        int colour;
        AcDbObjectId layer;
    } expected[] = {{3, signs}, {3, own}, {ColourByLayer, signs}, {ColourByLayer, own}, {1, signs}, {1, own}};
    ASSERT_EQ(picture.strokes().size(), std::size(expected));
    for (std::size_t i = 0; i < std::size(expected); ++i) {
        EXPECT_EQ(picture.strokes()[i].colour, expected[i].colour) << i;
        EXPECT_EQ(picture.strokes()[i].layer, expected[i].layer) << i;
    }
}

TEST_F(Blocks, ABlockThatHoldsItselfIsDrawnOnce) {
    AddTo<AcDbCircle>(block, AcGePoint3d{0, 0, 0}, 1.0);
    AddTo<AcDbBlockReference>(block, AcGePoint3d{1, 0, 0}, block);
    // The block's reference to itself at x = 1 would widen the box to 2, so it must add nothing.
    ExpectBox(AcDbBlockReference({0, 0, 0}, block), {-1, -1}, {1, 1});

    // Nor does it end the program when a damaged file nests thousands of blocks.
    AcDbObjectId outer = block;
    for (int i = 0; i < 5000; ++i) {
        const AcDbObjectId inner = outer;
        outer = AddBlock(drawing, "N" + std::to_string(i));
        AddTo<AcDbBlockReference>(outer, AcGePoint3d{0, 0, 0}, inner);
    }
    // The innermost block does have a circle, but it lies too deep to be reached, so there is no
    // box at all.
    EXPECT_FALSE(AcDbBlockReference({0, 0, 0}, outer).geometricExtents());
}

TEST_F(Blocks, AnAttributeStandsWhereItsDefinitionWould) {
    // The text is aligned at the right and top, turned, slanted and narrowed, so that the box
    // changes if one of these is not carried over.
    auto fixed = std::make_unique<AcDbAttributeDefinition>();
    fixed->setTag("H");
    fixed->setTextString("3.45");
    fixed->setAlignment(TextHorizontal::Right, TextVertical::Top);
    fixed->setAlignmentPoint({2, 1, 0});
    fixed->setRotation(0.3);
    fixed->setOblique(0.2);
    fixed->setWidthFactor(0.8);
    fixed->setConstant(true);
    const Opened<AcDbAttributeDefinition> definition(AddTo(block, std::move(fixed)));

    AcDbBlockReference constant({10, 20, 0}, block);
    constant.setScale(2);
    constant.setRotation(1);
    const auto expected = constant.geometricExtents();
    ASSERT_TRUE(expected);

    // The same text as an attribute of the reference.
    definition->setConstant(false);
    // A definition that isn't constant is not drawn through a reference, and the block holds
    // nothing else.
    EXPECT_FALSE(constant.geometricExtents());
    auto attribute = std::make_unique<AcDbAttribute>();
    attribute->setTextString("3.45");
    // The definition is in the block's coordinates. The transform brings in the reference's place,
    // scale of 2 and rotation, without which the boxes would not match.
    attribute->setPropertiesFrom(*definition, constant.blockTransform());
    constant.appendAttribute(std::move(attribute));
    ExpectBox(constant, expected->min.plan(), expected->max.plan());
}

TEST_F(Blocks, AReferenceBringsWhatItNamesToAnotherDrawing) {
    AddTo<AcDbCircle>(block, AcGePoint3d{0, 0, 0}, 1.0);
    auto reference = std::make_unique<AcDbBlockReference>(AcGePoint3d{5, 5, 0}, block);
    reference->setLayer(addLayer("SIGNS", 3));
    auto attribute = std::make_unique<AcDbAttribute>();
    attribute->setTextString("8");
    attribute->setLayer(addLayer("TEXTS", 4));
    reference->appendAttribute(std::move(attribute));

    AcDbDatabase other;
    // The other drawing has neither the block nor the two layers. Adding the reference must bring
    // them along and point it, and its attribute, to the new records.
    const Opened<AcDbBlockReference> added(AddTo(other.modelSpace(), std::move(reference)));
    EXPECT_EQ(added->blockTableRecord(), other.blocks().find("MARK"));
    EXPECT_EQ(added->layer(), "SIGNS");
    EXPECT_EQ(added->attributes()[0]->layerId(), other.layers().find("TEXTS"));
    // The circle alone covers 4 to 6. The box starts at 0 because the attribute was given no place
    // and stands at the origin.
    ExpectBox(*added, {0, 0}, {6, 6});
    // Without a layer of its own an attribute gets the drawing's current one, as entities do.
    added->appendAttribute(std::make_unique<AcDbAttribute>());
    EXPECT_EQ(added->attributes()[1]->layerId(), other.currentLayer());
}

}  // namespace
