#include "host/drawing/DrawingUtilities.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "platform/database/Database.h"
#include "platform/database/entities/Blocks.h"

namespace {

// A text style of the current drawing and how wide it makes texts.
struct TextStyle {
    AcDbObjectId id;
    double widthFactor = 1;
};

TextStyle FindTextStyle(std::string_view name) {
    AcDbDatabase* const drawing = GetCurrentDatabase();
    if (!drawing) return {};
    AcDbObjectId id = drawing->textStyles().find(name);
    if (!id) id = drawing->textStyles().find("Standard");
    const Opened<AcDbTextStyleTableRecord> style(id);
    return {id, style ? style->xScale() : 1};
}

void SetText(AcDbText& entity, std::string_view text, const AcGePoint3d& position, std::string_view styleName,
             double height, double rotation, TextHorizontal horizontal, TextVertical vertical,
             const AcGePoint3d& alignment) {
    const TextStyle style = FindTextStyle(styleName);
    entity.setTextString(text);
    entity.setTextStyle(style.id);
    entity.setWidthFactor(style.widthFactor);
    entity.setHeight(height);
    entity.setRotation(rotation);
    entity.setPosition(position);
    entity.setAlignmentPoint(alignment);  // first, since each change of an aligned text measures it
    entity.setAlignment(horizontal, vertical);
}

std::unique_ptr<AcDbMText> MakeMText(std::string_view contents, const AcGePoint3d& location,
                                     std::string_view style, double height, double rotation) {
    auto text = std::make_unique<AcDbMText>();
    text->setContents(contents);
    text->setLocation(location);
    text->setTextStyle(FindTextStyle(style).id);
    text->setTextHeight(height);
    text->setRotation(rotation);
    return text;
}

}  // namespace

bool c_ObjectArxGraphInt::AddText(std::string_view text, const AcGePoint3d& position, std::string_view layer,
                                  std::string_view style, double height, double rotation,
                                  TextHorizontal horizontal, TextVertical vertical,
                                  const AcGePoint3d& alignment, const ResultBuffer& xdata) {
    auto entity = std::make_unique<AcDbText>();
    SetText(*entity, text, WithOrigin(position), style, height, rotation, horizontal, vertical,
            WithOrigin(alignment));
    return bool(Draw(std::move(entity), layer, ColourByLayer, xdata));
}

bool c_ObjectArxGraphInt::AddMText(std::string_view contents, const AcGePoint3d& location,
                                   std::string_view layer, std::string_view style, double height,
                                   double rotation, double, double, const AcGePoint3d&,
                                   const ResultBuffer& xdata) {
    auto text = MakeMText(contents, WithOrigin(location), style, height, rotation);
    return bool(Draw(std::move(text), layer, ColourByLayer, xdata));
}

bool c_ObjectArxGraphInt::AddMTextWithBackground(std::string_view contents, const AcGePoint3d& location,
                                                 std::string_view layer, std::string_view style,
                                                 double height, double rotation, int attachment,
                                                 const AcGePoint3d&, bool background,
                                                 const ResultBuffer& xdata) {
    auto text = MakeMText(contents, WithOrigin(location), style, height, rotation);
    text->setAttachment(attachment);
    text->setBackgroundFill(background);
    return bool(Draw(std::move(text), layer, ColourByLayer, xdata));
}

bool c_ObjectArxGraphInt::GetTextBox(std::string_view text, const AcGePoint3d&, std::string_view,
                                     std::string_view style, double height, double, TextHorizontal,
                                     TextVertical, const AcGePoint3d&, AcGePoint3d& lowerLeft,
                                     AcGePoint3d& upperRight) {
    lowerLeft = upperRight = {};
    if (!GetCurrentDatabase()) return false;
    const TextBox box = MeasureText(text, height, FindTextStyle(style).widthFactor);
    lowerLeft = {box.min.x, box.min.y, 0};
    upperRight = {box.max.x, box.max.y, 0};
    return true;
}

bool c_ObjectArxGraphInt::AddAttributeToBlockRef(AcDbBlockReference& reference, std::string_view text,
                                                 std::string_view tag, const AcGePoint3d& position,
                                                 std::string_view layer, std::string_view style,
                                                 double height, double rotation, TextHorizontal horizontal,
                                                 TextVertical vertical, const AcGePoint3d& alignment) {
    auto attribute = std::make_unique<AcDbAttribute>();
    SetText(*attribute, text, WithOrigin(position), style, height, rotation, horizontal, vertical,
            WithOrigin(AcGePoint3d{alignment.x, alignment.y, position.z}));
    attribute->setTag(tag);
    if (!layer.empty()) attribute->setLayer(MakeNameOfRecord(layer));
    attribute->setColour(ColourByLayer);
    reference.appendAttribute(std::move(attribute));
    return true;
}

bool c_ObjectArxGraphInt::AddAttributeToBlockRefById(const AcDbObjectId& reference, std::string_view text,
                                                     std::string_view tag, const AcGePoint3d& position,
                                                     std::string_view layer, std::string_view style,
                                                     double height, double rotation,
                                                     TextHorizontal horizontal, TextVertical vertical,
                                                     const AcGePoint3d& alignment) {
    const Opened<AcDbBlockReference> opened(reference, OpenMode::Write);
    return opened && AddAttributeToBlockRef(*opened, text, tag, position, layer, style, height, rotation,
                                            horizontal, vertical, alignment);
}
