#pragma once

#include "xsection/calc/SectionCalculation.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StretchEnds.h"

class c_RuRdRoadObject;
enum class SectionProblem;

// How much of a section has been calculated. Each has all of those before it.
enum class SectionDetail {
    None,
    Surface,  // the carriageway's
    Whole,    // out to the ground
    Quantities,
};

// Another one after each change of the road, of the terrain and of the tracks beside it, and so tells what
// was calculated if it is out of date.
std::uint64_t GetRevisionOnGround(const c_RuRdRoadObject& road);

// A cross section of a road. It keeps its last calculation, and knows whether the road has changed since.
// None of that is saved.
class c_RuRdPrProfilDef : public c_RuMnPrProfilDef, public SectionWithStretches {
public:
    using c_RuMnPrProfilDef::c_RuMnPrProfilDef;

    // Null when the object is null, or no section of a road or railway.
    static c_RuRdPrProfilDef* FromObject(c_RuMnBaseObject* object) {
        return dynamic_cast<c_RuRdPrProfilDef*>(object);
    }
    static const c_RuRdPrProfilDef* FromObject(const c_RuMnBaseObject* object) {
        return dynamic_cast<const c_RuRdPrProfilDef*>(object);
    }

    PrProfilDefKind GetKind() const override { return PrProfilDefKind::Road; }

    // Cant and offset of the track in metres, from an imported list. Only a railway's section keeps them.
    virtual void SetImportedTrack(double /*cant*/, double /*offset*/) {}
    // Whether the existing track that a railway renews was measured there, or why not.
    virtual SectionProblem FindExistingTrackProblem() const { return {}; }

    // Null before the first.
    c_RuRdPrecniCalculation2* GetCalculation() const { return m_calculation.get(); }
    const c_RuRdTrupPoints& GetTrupPoints() const { return m_trupPoints; }
    // None once the road has changed.
    SectionDetail GetDetail() const;
    void SetDetail(SectionDetail detail);

    // A calculation takes these steps, between which its owner fills it in and has it generate the section.
    //
    // Takes the calculation in place of the last one, and gives it the section's name and the owner's own
    // profile.
    void SetOwnedObject(std::unique_ptr<c_RuRdPrecniCalculation2> calculation);
    // Gives it the section's ground.
    void PassGround();
    // Evaluates the section's own profile over that of the calculation, which has built so much.
    void TakeResult(SectionDetail detail);
    void DeleteOwnedObject();
    // As it was before it was first calculated.
    void ForgetResult();
    // The section's own profile has all that is drawn and measured. What that was evaluated from is as much
    // again, and only who edits the section needs it: he has it calculated anew when it lacks its
    // definitions.
    void ForgetDefinitions();
    bool LacksDefinitions() const { return m_calculation && m_calculation->GetProfil().GetTmplCount() == 0; }

    // The outermost edge's on that side, whatever widens the road there. None unless it was calculated.
    std::optional<double> GetAsphaltEdgeHeight(Side side) const;
    // How far over the road's grade line an additional one lay when the section was read or last calculated.
    // None where no edge of the asphalt followed it here.
    void NoteEdgeLevel(const std::string& gradeLine, double overRoad) { m_edgeLevels[gradeLine] = overRoad; }
    std::optional<double> GetNotedEdgeLevel(const std::string& gradeLine) const;
    // Of its underside at the axis. Where a median's drain parts it there, between its ends at the trench.
    std::optional<double> GetBaseCourseHeight() const;
    // Heights and areas are unknown while the section is out of date, and heights outside the grade line.
    bool GetDataVal(DataType type, c_RuMnDataVal& value) const override;
    // Of the road's constants.
    bool IsEndOfStretch(double stac) const override;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

protected:
    bool IsOfUser(const c_RuMnPrElement& element) const override;

private:
    bool TakeOverResult(SectionDetail detail);

    std::unique_ptr<c_RuRdPrecniCalculation2> m_calculation;
    c_RuRdTrupPoints m_trupPoints;
    std::map<std::string, double> m_edgeLevels;
    SectionDetail m_detail = SectionDetail::None;
    std::uint64_t m_revision = 0;  // the road's, when it was calculated
};

// Of a section of another kind nothing.
void ForgetDefinitions(c_RuMnPrProfilDef& section);

// Appends what the label of a section on the axis can show. Always true.
bool FillStacOpisDataTypes(c_DataDescArray& types);
