/*
 * Asks for two stations and turns them into positions on the axis. Control runs from the
 * constructor, which fills the fields, to check, which tests them and works out m_from and m_to,
 * and then to apply, which writes those two into the road.
 */
#include "road/ui/constants/StretchDialog.h"

#include "alignment/positions/AxisEnd.h"
#include "alignment/route/StationFormat.h"
#include "model/application/DesignResources.h"
#include "road/RoadObject.h"
#include "road/ui/constants/ConstantsTexts.h"

c_DlgRdConstsOdsek::c_DlgRdConstsOdsek(c_RuRdRoadObject& road, const c_RuMnDataValFolder& folder,
                                       const c_RuMnDataValOdsek* stretch)
    : Dialog(2023),
      m_road(road),
      m_stretches(folder.GetValues()),
      m_stretch(stretch),
      m_toStac(road.GetOsEndStac()) {
    // Without a stretch the fields propose the whole road, from 0 to the end of the axis.
    if (stretch) {
        m_fromStac = stretch->from.GetStac();
        m_toStac = stretch->to.GetStac();
    }
    bindNumber("from", m_fromStac, StationFormat(road));
    bindNumber("to", m_toStac, StationFormat(road));
}

bool c_DlgRdConstsOdsek::check() {
    // The stretch keeps its place in the plan when the axis is edited, as lanes and drains do.
    const auto locate = [this](const char* field, c_RuMnAlgnPosDefinition& position) {
        return m_road.SetPositionOnOs(*number(field).value(), position, true) ||
               refuse(field, LoadRuviString(ConstantsText::StretchOffTheAxis));
    };
    if (number("from").value() > number("to").value())
        return refuse("to", LoadRuviString(ConstantsText::StretchIsReversed));
    if (!locate("from", m_from) || !locate("to", m_to)) return false;
    // What reaches to an end of the road goes on to it when that is led elsewhere.
    if (m_from.GetStac() < LostInShowing) m_from.SetAtStart();
    // The ends are settled before the next test, so that it judges the positions that apply will
    // store.
    if (m_road.GetOsEndStac() - m_to.GetStac() < LostInShowing) m_to.SetAtEnd();
    return m_stretches.CanAddOdsek(m_from, m_to, m_stretch) ||
           refuse("from", LoadRuviString(ConstantsText::StretchIsTaken));
}

bool c_DlgRdConstsOdsek::apply() {
    // An existing stretch whose fields stored nothing is left alone, without opening the
    // parameters for change.
    if (m_stretch && !hasStored()) return true;
    const auto parameters = m_road.ChangeParameters();
    if (m_stretch) {
        parameters(*m_stretch).from = m_from;
        parameters(*m_stretch).to = m_to;
    } else {
        // Kept so that GetOdsek can hand the new stretch to the caller.
        m_stretch = parameters(m_stretches).AddOdsek(m_from, m_to);
    }
    return true;
}
