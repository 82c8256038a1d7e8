/*
 * Edits a railway's curve in plan together with its cant. The dialog holds the geometry in
 * PlanCurveValues and the cant in millimetres, its fields work on those values, and apply()
 * carries them over to the railway and the curve. EditRlOsKrivinaTeme makes sure that there is a
 * cant before the dialog reads it, and RegisterRailwayDialogs offers the dialog for curves of
 * railway objects.
 */
#include "alignment/Alignment.h"
#include "alignment/undo/UndoManager.h"
#include "model/application/DesignResources.h"
#include "platform/window/dialogs/Dialog.h"
#include "railway/Cant.h"
#include "railway/RailwayObject.h"
#include "railway/ui/RailwayDialogs.h"
#include "road/ui/curves/CurveDialogs.h"
#include "road/ui/curves/PlanCurveValues.h"

namespace {

constexpr const char* Fine = "%.8lf";
constexpr const char* Plain = "%.3lf";

class c_DlgRlOsKrivinaTeme : public Dialog {
public:
    c_DlgRlOsKrivinaTeme(c_RuRlRailwayObject& railway, c_RuMnKrivina& curve)
        : Dialog(2035),
          m_railway(railway),
          m_curve(curve),
          m_values(railway, curve),
          m_millimetres(railway.GetNadvisanje(curve).value_or(0) * MillimetresPerMetre) {
        // A curve that was given by its arc is given by its apex once that is moved.
        m_values.isApexGiven = m_values.apex.has_value();
        // Without an apex there is no value to bind, so both fields stay unbound, and they are
        // disabled further down.
        if (m_values.apex) {
            bindNumber("x", m_values.apex->x, Fine);
            bindNumber("y", m_values.apex->y, Fine);
        }
        bindNumber("radius", m_values.radius, Plain).notNegative();
        bindNumber("entry", m_values.entryLength, Plain).notNegative();
        bindNumber("exit", m_values.exitLength, Plain).notNegative();
        // Unlike the lengths, the cant may be typed with a minus: -80 is accepted, and apply()
        // stores its size, 0.08.
        bindNumber("cant", m_millimetres, Plain);

        const bool hasArc = curve.GetType() == CurveKind::HorizontalCurve;
        if (hasArc) {
            bindType("entryClothoid", "entryParabola", m_values.entryType);
            bindType("exitClothoid", "exitParabola", m_values.exitType);
        }
        enable({"x", "y"}, hasArc && m_values.apex);
        enable({"radius", "entry", "entryClothoid", "entryParabola", "exit", "exitClothoid", "exitParabola"},
               hasArc && !m_values.isBareEnd);
        // These follow the general enabling because they take part of it back. In the other order
        // the length of a partial transition would be open to editing again.
        if (m_values.isEntryPartial) enable({"entry"}, false);
        if (m_values.isExitPartial) enable({"exit"}, false);
    }

private:
    void bindType(const char* clothoid, const char* parabola, TransitionType& type) {
        bindRadios({{clothoid, TransitionType::Clothoid}, {parabola, TransitionType::CubicParabola}}, type);
    }

    // The cant comes first, so that the railway draws it when it follows the curve. Which rail is raised
    // depends on the curve, not on a sign.
    bool apply() override {
        const bool hasNewCant = number("cant").isChanged();
        // Lives until apply() returns, so that cant and geometry make up one step.
        const UndoGroup step(UndoKind::ChangeCurve);
        // Has to come before SetNadvisanje, or the snapshot would be taken after the change.
        if (hasNewCant) c_RuUndoManager::GetInstance()->AddSnapshot(&m_curve);
        if (hasNewCant) m_railway.SetNadvisanje(m_curve, std::abs(m_millimetres) / MillimetresPerMetre);
        // StoreGeometry stands first in the condition so that it runs even when the cant is
        // unchanged. Only when it returns false after a new cant are the extents updated here.
        if (!m_values.StoreGeometry(m_railway, m_curve) && hasNewCant)
            m_curve.GetAlignment()->UpdateExtents(&m_curve);
        return true;
    }

    c_RuRlRailwayObject& m_railway;
    c_RuMnKrivina& m_curve;
    PlanCurveValues m_values;
    double m_millimetres;
};

}  // namespace

bool EditRlOsKrivinaTeme(c_RuRlRailwayObject& railway, c_RuMnKrivina& curve) {
    const c_Ruvi_ResourceOverride resources;
    // Asks whether there is a cant, not how large it is: an existing one, even of 0, is left
    // alone.
    if (!railway.GetNadvisanje(curve)) railway.SetNadvisanje(curve, 0);
    return c_DlgRlOsKrivinaTeme(railway, curve).run() == QDialog::Accepted;
}

void RegisterRailwayDialogs() {
    RegisterPlanCurveDialog(DesignObjectKind::Railway, [](c_RuMnDesignObject& object, c_RuMnKrivina& curve) {
        // For an object that is no railway this is null, and the handler answers false without
        // opening the dialog.
        c_RuRlRailwayObject* const railway = ToRailwayObject(&object);
        return railway && EditRlOsKrivinaTeme(*railway, curve);
    });
}
