#pragma once

#include "platform/window/dialogs/Dialog.h"
#include "xsection/parameters/ParameterTree.h"

class c_RuRdRoadObject;

// The two stations between which a folder's constants have other values. Without a stretch it adds one.
class c_DlgRdConstsOdsek : public Dialog {
public:
    c_DlgRdConstsOdsek(c_RuRdRoadObject& road, const c_RuMnDataValFolder& folder,
                       const c_RuMnDataValOdsek* stretch);

    // Once it is accepted.
    const c_RuMnDataValOdsek* GetOdsek() const { return m_stretch; }

private:
    bool check() override;
    bool apply() override;

    c_RuRdRoadObject& m_road;
    const c_RuMnDataValByOdseki& m_stretches;
    const c_RuMnDataValOdsek* m_stretch;
    double m_fromStac = 0;
    double m_toStac = 0;
    c_RuMnAlgnPosDefinition m_from;
    c_RuMnAlgnPosDefinition m_to;
};
