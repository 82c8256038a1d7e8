#pragma once

#include "host/geometry/LabelRoom.h"
#include "host/geometry/Transform2d.h"
#include "platform/database/entities/Texts.h"

#include <span>
#include <string>

class c_RuMnDesignObject;

// How a text lies at its point. The height is in drawing units.
struct Lettering {
    double height = 0;
    TextHorizontal horizontal = TextHorizontal::Centre;
    TextVertical vertical = TextVertical::Baseline;
};

// Draws lines and texts of a longitudinal profile on one layer. Points are the drawing's; At and X give them.
class ProfilePen {
public:
    // Makes the layer in that colour if the drawing lacks it.
    ProfilePen(const c_RuMnDesignObject& object, const c_Transform2d& view, std::string layer,
               int layerColour, std::string textStyle = {});

    const c_Transform2d& GetView() const { return m_view; }
    const std::string& GetLayer() const { return m_layer; }

    double X(double stac) const { return m_view.GetX(stac); }
    c_Point2d At(const c_Point2d& stationAndHeight) const {
        return {X(stationAndHeight.x), m_view.GetY(stationAndHeight.y)};
    }
    // A length on paper, in drawing units.
    double Millimetres(double length) const { return length * m_scale / 1000; }

    void Line(const c_Point2d& from, const c_Point2d& to, std::string_view linetype = {}) const;
    void Polyline(const c_PolyLine2d& points, int colour = ColourByLayer) const;
    void Text(std::string_view text, const c_Point2d& point, const Lettering& lettering) const;
    // It reads upwards, so its baseline is on the right.
    void TurnedText(std::string_view text, const c_Point2d& point, const Lettering& lettering) const;
    double LengthOf(std::string_view text, double height) const;

private:
    void AddText(std::string_view text, const c_Point2d& point, const Lettering& lettering,
                 double rotation) const;

    c_Transform2d m_view;
    double m_scale;
    std::string m_layer;
    std::string m_textStyle;
};

// How far a station of the axis, as the user sees it, lies past its hectometre. It is rounded first, so that
// 199.9999 is 0.000 and not 100.000.
double ShownMetresInHectometre(const c_RuMnDesignObject& object, double stac, int decimals);
