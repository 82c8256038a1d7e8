/*
 * Shows the station and shape of an additional lane, and collects the user's input in its own copy
 * of the parameters. Station, width and cross fall are bound to members. The lengths and fillets
 * are kept as pairs of field and target in m_measures, which check() reads. apply() then settles
 * the cross fall and puts the caller's test, which relies on the values stored by then.
 */
#include "road/ui/lanes/LaneDialog.h"

#include "alignment/route/StationFormat.h"
#include "model/application/DesignResources.h"
#include "platform/os/Format.h"
#include "platform/os/Text.h"

c_DlgRdDodatniPas::c_DlgRdDodatniPas(const Route& road, const c_RuRdDodatniPas* lane, QWidget* parent)
    : Dialog(2077, parent) {
    if (lane) {
        m_station = lane->GetStart().GetStac();
        m_parameters = lane->GetParameters();
    } else {
        m_parameters.fillets.fill({.byRadius = true});
    }
    bindNumber("station", m_station, StationFormat(road)).emptyIsZero();
    bindNumber("width", m_parameters.width, "%.3lf").positive();
    bindNumber("crossFall", m_parameters.crossFall, "%.1lf").emptyIsZero();
    // A lane that follows the road's cross fall shows an empty field instead of a number that
    // doesn't count.
    if (!m_parameters.hasCrossFall) number("crossFall").setValue({});
    setChecked("roadCrossFall", !m_parameters.hasCrossFall);
    const auto enableCrossFall = [this] { enable({"crossFall"}, !isChecked("roadCrossFall")); };
    enableCrossFall();
    onChange({"roadCrossFall"}, enableCrossFall);

    int corner = 0;
    // The controls are numbered from 1, so the first fillet gets "radius1" and "tangent1".
    for (LaneFillet& fillet : m_parameters.fillets) addCorner(++corner, fillet);
    addMeasure("entry", m_parameters.entryTaper);
    addMeasure("full", m_parameters.fullWidthLength);
    addMeasure("exit", m_parameters.exitTaper);
    onClick("scheme", [this] { toggleScheme(); });

    // A new lane begins with blank fields rather than zeros. Left blank, the station and the
    // measures still count as zero.
    if (lane) return;
    number("station").setValue({});
    number("width").setValue({});
    for (const auto& [field, value] : m_measures) field->setValue({});
}

void c_DlgRdDodatniPas::acceptOnlyIf(std::function<bool()> fits, std::string message) {
    m_fits = std::move(fits);
    m_misfit = std::move(message);
}

// Both outer tangents count. From station 100 with tangents of 5 and 6, tapers of 20 and 15 and a
// full width over 50, the lane ends at 196.
double c_DlgRdDodatniPas::lastStation() const {
    return m_station + m_parameters.fillets.front().tangent + m_parameters.entryTaper +
           m_parameters.fullWidthLength + m_parameters.exitTaper + m_parameters.fillets.back().tangent;
}

void c_DlgRdDodatniPas::addCorner(int number, LaneFillet& fillet) {
    const std::string byRadius = FormatText("byRadius%d", number), radius = FormatText("radius%d", number);
    const std::string byTangent = FormatText("byTangent%d", number),
                      tangent = FormatText("tangent%d", number);
    bindRadios({byTangent.c_str(), byRadius.c_str()}, fillet.byRadius);
    addMeasure(radius, fillet.radius);
    addMeasure(tangent, fillet.tangent);
    enableWhile(byRadius.c_str(), {radius.c_str()});
    enableWhile(byTangent.c_str(), {tangent.c_str()});
}

// Not bound, since a measure counts while its field is disabled too.
void c_DlgRdDodatniPas::addMeasure(const std::string& name, double& value) {
    NumberField& field = addNumber(name.c_str(), "%.3lf").emptyIsZero().notNegative();
    field.setValue(value);
    // The target lies in m_parameters, so it lives as long as the dialog does.
    m_measures.emplace_back(&field, &value);
}

void c_DlgRdDodatniPas::toggleScheme() {
    // A visible scheme is closed. One that the user has closed himself is merely hidden, so it is
    // replaced by a new one.
    if (m_scheme && m_scheme->isVisible()) return m_scheme.reset();
    m_scheme = std::make_unique<Dialog>(4206, this);
    if (!m_scheme->isComplete()) {
        RuviMessageBoxText("Error creating Dialog");
        return;
    }
    m_scheme->move(frameGeometry().topRight());
    m_scheme->showModeless();
}

bool c_DlgRdDodatniPas::check() {
    for (const auto& [field, value] : m_measures) {
        const std::optional<double> measure = field->valueOrRefuse();
        // Measures before the refused one have been stored by now, but the dialog stays open.
        if (!measure) return false;
        *value = *measure;
    }
    return true;
}

bool c_DlgRdDodatniPas::apply() {
    // An empty field means the road's cross fall, just like the checked box. To get a level lane
    // the user has to type 0.
    m_parameters.hasCrossFall = !isChecked("roadCrossFall") && !Trim(text("crossFall")).empty();
    return !m_fits || m_fits() || refuse("station", m_misfit);
}
