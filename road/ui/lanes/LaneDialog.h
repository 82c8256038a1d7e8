#pragma once

#include "platform/window/dialogs/Dialog.h"
#include "road/lanes/AdditionalLane.h"

class Route;

// Asks for the place and the shape of an additional lane. It doesn't change the lane.
class c_DlgRdDodatniPas : public Dialog {
public:
    // Null is a new lane.
    c_DlgRdDodatniPas(const Route& road, const c_RuRdDodatniPas* lane, QWidget* parent);

    // Asked at OK, when the input can be read below. False refuses the station with that message.
    void acceptOnlyIf(std::function<bool()> fits, std::string message);

    // As the axis counts them. The lane takes up the axis to the end of its last fillet.
    double station() const { return m_station; }
    double lastStation() const;
    const LaneParameters& parameters() const { return m_parameters; }

private:
    void addCorner(int number, LaneFillet& fillet);
    void addMeasure(const std::string& name, double& value);
    void toggleScheme();
    bool check() override;
    bool apply() override;

    double m_station = 0;
    LaneParameters m_parameters;
    std::vector<std::pair<NumberField*, double*>> m_measures;
    std::function<bool()> m_fits;
    std::string m_misfit;
    std::unique_ptr<Dialog> m_scheme;
};
