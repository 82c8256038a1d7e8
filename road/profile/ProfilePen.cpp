/*
 * Draws lines, polylines and texts for a profile on the pen's one layer, which the constructor
 * ensures before anything can be put on it. Points are passed on as they come, so callers must
 * have turned stations and heights into drawing points first. Level and upright texts share one
 * method and differ only in their rotation.
 */
#include "road/profile/ProfilePen.h"

#include "design/objects/DesignObject.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/PolyLine2d.h"
#include "host/text/NumberText.h"
#include "host/text/Stations.h"
#include "model/settings/DesignSettings.h"

#include <numbers>

ProfilePen::ProfilePen(const c_RuMnDesignObject& object, const c_Transform2d& view, std::string layer,
                       int layerColour, std::string textStyle)
    : m_view(view),
      m_scale(object.GetNastavitve().GetDouble(Setting::ProfileScale)),
      m_layer(std::move(layer)),
      m_textStyle(std::move(textStyle)) {
    // Uses the member, because the parameter has been moved from.
    GetGraphicalInterface().EnsureLayer(m_layer, layerColour);
}

void ProfilePen::Line(const c_Point2d& from, const c_Point2d& to, std::string_view linetype) const {
    GetGraphicalInterface().AddLine(c_Point25d(from), c_Point25d(to), m_layer, ColourByLayer, linetype);
}

void ProfilePen::Polyline(const c_PolyLine2d& points, int colour) const {
    GetGraphicalInterface().AddPolyline(points, false, m_layer, colour, 0, {});
}

void ProfilePen::Text(std::string_view text, const c_Point2d& point, const Lettering& lettering) const {
    AddText(text, point, lettering, 0);
}

void ProfilePen::TurnedText(std::string_view text, const c_Point2d& point, const Lettering& lettering) const {
    AddText(text, point, lettering, std::numbers::pi / 2);
}

void ProfilePen::AddText(std::string_view text, const c_Point2d& point, const Lettering& lettering,
                         double rotation) const {
    // An empty value leaves no invisible text entity behind.
    if (text.empty()) return;
    const c_Point25d place(point);
    GetGraphicalInterface().AddText(text, place, m_layer, m_textStyle, lettering.height, rotation,
                                    lettering.horizontal, lettering.vertical, place, {});
}

double ProfilePen::LengthOf(std::string_view text, double height) const {
    AcGePoint3d low, high;
    // Measured unturned, so the difference in x is the length even for a text that will be drawn
    // upright.
    GetGraphicalInterface().GetTextBox(text, {}, m_layer, m_textStyle, height, 0, TextHorizontal::Left,
                                       TextVertical::Baseline, {}, low, high);
    return high.x - low.x;
}

double ShownMetresInHectometre(const c_RuMnDesignObject& object, double stac, int decimals) {
    // The offset is added before rounding, as the user sees the shifted station. With two
    // decimals, a shown station of 12345.678 becomes 12345.68 and gives 45.68. Decimals outside 0
    // to 6 count as the nearer limit.
    const double shown =
        RoundToFactor(object.AddStacOffset(stac), std::pow(10.0, std::clamp(decimals, 0, 6)));
    const double metres = GetMetresInHectometre(shown);
    return metres == 0 ? 0 : metres;  // never minus zero
}
