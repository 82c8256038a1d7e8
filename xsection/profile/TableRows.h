#pragma once

#include "model/values/FlagList.h"
#include "xsection/elements/ElementTypeId.h"

#include <string>

// One band of the table under each cross section of a design object: a title at the left, and a value under
// each chosen point.
struct c_RuMnPrTableVrstica {
    enum class Kind : std::int32_t { Height = 0, Offset = 1, DistanceFromLeft = 2 };
    enum class Selection : std::int32_t { ElementTypes = 0, Points = 1 };

    Kind kind = Kind::Height;
    Selection selection = Selection::ElementTypes;
    c_RuMnPrElemTipIdArray types;  // all points of these
    c_FlagList points;             // or these pairs of type number and point id
    std::string title;
    std::string layerPart;  // the values' layer, after the prefix of the cross sections' layers
    std::string textStyle;
    // On paper, so that they grow with the scale number: the band in centimetres, the texts in millimetres.
    double rowHeight = 2.0;
    double titleHeight = 4.0;
    double valueHeight = 2.0;

    c_RuMnPrTableVrstica() = default;
    c_RuMnPrTableVrstica(c_RuMnPrElemTipIdArray types, Kind kind, std::string title, std::string layerPart,
                         double rowHeight, double titleHeight, double valueHeight);

    // Both leave the text style as it is. CopyFrom puts "Copy of " before the title.
    void Set(c_RuMnPrElemTipIdArray newTypes, c_FlagList newPoints, Kind newKind, Selection newSelection,
             std::string newTitle, std::string newLayerPart, double newRowHeight, double newTitleHeight,
             double newValueHeight);
    void CopyFrom(const c_RuMnPrTableVrstica& other);

    // In the user's language.
    static std::string GetKindName(Kind kind);

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);
};

// The bands from top to bottom.
class c_RuMnPrTableVrsticaList : public std::vector<c_RuMnPrTableVrstica> {
public:
    bool Save(RecordWriter& out) const;
    // Replaces the rows.
    bool Load(RecordReader& in);
};
