#pragma once

#include "road/import/GroundOfOthers.h"
#include "road/import/SurveyFile.h"
#include "terrain/model/PointReferences.h"
#include "terrain/model/TerrainRecords.h"

#include <set>
#include <unordered_map>
#include <unordered_set>

class c_RuMnDesignObject;
class c_RuMnPrProfilDef;
struct c_Point2d;

// Takes points that a design object has given up for a new survey out of the terrain's surfaces, with the
// lines that ran through them. What an object still uses stays, and so does what was brought in another way.
// Gives those that it took out of a survey: a file may have brought them too.
c_RuTrTockaIdArray RemoveFormerSurvey(const c_RuTrTockaIdArray& ids,
                                      SkupTockType broughtAs = SkupTockType::Imported);

// The points that were measured for sections, as far as they shape the terrain: it keeps them when the
// sections are deleted.
c_RuTrTockaIdArray FindMeasuredGround(const std::vector<const c_RuMnPrProfilDef*>& sections);
// Takes points that were put into the object's longitudinal profile out of that. The terrain keeps them.
// Gives what was levelled for the profile alone in their places.
std::vector<c_RuTrTocka> TakeOffTerrainLine(c_RuMnDesignObject& object, const c_RuTrTockaIdArray& points);
// Puts levelled points into the longitudinal profile again, and into the terrain where that has none there.
void PutBackLevelled(c_RuMnDesignObject& object, const std::vector<c_RuTrTocka>& levelled);
// Takes the ground of deleted sections out of the terrain and the object's longitudinal profile. Tells the
// user which other objects have other ground now, and how many points stay, since a file has brought them too
// or others still stand on them.
void RemoveMeasuredGround(c_RuMnDesignObject& object, const c_RuTrTockaIdArray& points);

// Where a file has brought former points into the terrain too, those that were measured again beside them
// take their places in its survey: of the same name within a metre, or some centimetres aside.
void RenewInFileSurvey(const c_RuTrTockaIdArray& former, const c_RuTrTockaIdArray& surveyed);

struct SectionPoint {
    AcGePoint3d place;
    SurveyRecord record;
};

// Tells the user of a profile that lies far over or under the terrain, as where its heights have another
// zero. To be asked before the terrain has any of the new points.
void CompareWithTerrain(SurveyFile& file, std::string_view profile, const std::vector<SectionPoint>& points);

// Whose ground a profile is. That of one section alone leaves the terrain's points as they are, but for those
// that were measured for the same profile before.
enum class ProfileGround {
    OfTerrain,
    OfSection,
    OfCopy,  // the terrain under it is also another object's, see GroundOfCopies.h: it stays in all points
};

// The section that is meant by the name at about that station: what is measured or listed again lies some
// decimetres beside the former place. Null when there is none but those that are done.
using DoneSections = std::unordered_set<const c_RuMnPrProfilDef*>;
c_RuMnPrProfilDef* FindByNameBeside(c_RuMnDesignObject& object, std::string_view name, double stac,
                                    const DoneSections& done);
// A regular section there gives way. False when it holds the user's work.
bool MoveToPlace(c_RuMnDesignObject& object, c_RuMnPrProfilDef& section, double stac);

// After regular sections have been laid anew: in a copy, those right beside its measured profiles give way to
// them, as they do when the profiles are read.
void LetRegularOnesGiveWay(c_RuMnDesignObject& object);

// Gives the sections of one survey to a design object. There, one that was surveyed before goes to its new
// place, with all that was built on it. Any other takes the place of an older section at its station, or of
// one some centimetres beside that has no survey; but of two in the same survey the first keeps it. In a
// copy, whose terrain is as it was before the works, a regular section less than a metre beside gives way to
// it. The ground of the older ones leaves the terrain at the end. Where a file of points has brought it too,
// the new ground takes its place there. What other sections were surveyed with stays theirs, also where the
// new survey has other heights.
//
// Heights that the user has typed in a surveyed section stay, and so do points that were added by hand. Where
// the terrain went on beside the former survey, it goes on beside the new one.
class SurveyedSections {
public:
    explicit SurveyedSections(c_RuMnDesignObject& object);
    ~SurveyedSections();

    // Makes the points of one section, which come as they were measured. Where one stands right above
    // another, as at a vertical wall, it goes a millimetre on.
    c_RuTrTockaIdArray AddPoints(const std::optional<std::string>& name, std::vector<SectionPoint> points,
                                 ProfileGround ground);
    // Why it is left out; none when the object has it now. The place is null for one that the axis doesn't
    // cross. Its points were added last, and go again when another section keeps the station.
    std::optional<ImportText> Add(const std::optional<std::string>& name, const c_Point2d* place,
                                  const c_RuTrTockaIdArray& points);
    // Unless the survey gives heights to the longitudinal profile itself: what a former one has given to that
    // goes, and what was measured at the axis now takes its place.
    void RenewOnAxis();
    // At the end. Only its name says that a section was surveyed before: those that stand beside a former one
    // under another name are told, and so are former ones of the same names elsewhere, what was typed, which
    // points pass for poles, and which other design objects have other ground now. Gives the number of all
    // that have gone to a new place.
    int Finish(SurveyFile& file);

private:
    void NoteFormerPoints();
    bool IsMeasuredAgain(const std::optional<std::string>& name, const AcGePoint3d& place) const;
    const c_RuMnPrProfilDef* FindRightBeside(double stac) const;
    void LetGoWhereMeasured(double stac);
    void LetRegularOnesGiveWay(double stac, bool hasSection);
    c_RuMnPrProfilDef* FindMoved(std::string_view name, double stac) const;
    bool GiveNewPlace(c_RuMnPrProfilDef& section, double stac, const c_RuTrTockaIdArray& points);
    bool IsBesideFormer(const c_RuMnPrProfilDef& section) const;
    bool IsNamesakeOfAdded(const c_RuMnPrProfilDef& former) const;
    void TellOfPoles(SurveyFile& file) const;
    void TellOfPointsAmongFormer() const;
    void TellOfFormerGround(SurveyFile& file) const;
    std::optional<ImportText> KeepHeight(const c_RuTrTocka& typed, const c_RuTrTockaIdArray& surveyed);
    void KeepTyped(const c_RuMnPrProfilDef& section, const c_RuTrTockaIdArray& surveyed);
    c_RuTrTockaIdArray GroundOf(const c_RuMnPrProfilDef& section) const;
    void GiveUpGround(const c_RuMnPrProfilDef& section, const c_RuTrTockaIdArray& successors);
    void KeepLevelled();
    void GiveUpLine(const c_RuMnPrProfilDef& section);
    void GiveWay(c_RuMnPrProfilDef& former, c_RuMnPrProfilDef& successor, const c_RuTrTockaIdArray& points);
    void KeepGroundOfOthers(const c_RuMnPrProfilDef* surveyed);
    void RenewInFileSurveys();
    bool IsStaleOnAxis(const c_RuTrTockaId& id) const;
    void RemoveFormerGround(SurveyFile& file);
    void RenewUnderSameNames() const;
    void TakeBack(const c_RuTrTockaIdArray& points);

    c_RuMnDesignObject& m_object;
    GroundOfOthers m_others;
    c_RuTrTockaId m_lastBefore;
    ProfileGround m_ground = ProfileGround::OfTerrain;  // of the profile that is being added
    bool m_isOffTerrain = false;                        // likewise, in a copy
    std::unordered_set<c_RuTrTockaId> m_before;         // all that were measured for the object
    c_RuTrRefListaTock m_besideTerrain;                 // keeps those that no section has yet
    std::vector<c_RuTrTocka> m_changed;  // points that were there, as they were
    std::unordered_map<const c_RuMnPrProfilDef*, double> m_measuredAt;  // stations of their profiles
    std::unordered_map<const c_RuMnPrProfilDef*, c_RuTrTockaIdArray> m_repeatedOnAxis;
    DoneSections m_added;
    bool m_isInTerrain = false;  // one of them, with its points
    DoneSections m_offTerrain;   // those whose ground is their own alone, and another than the terrain's
    std::vector<c_RuMnPrProfilDef*> m_new;  // those of them that weren't there before
    c_RuTrTockaIdArray m_former;
    struct GivenUp {
        const c_RuMnPrProfilDef* successor;
        c_RuTrTockaIdArray points;
    };
    std::vector<GivenUp> m_givenUp;                // the former points, by what has taken their place
    std::unordered_set<c_RuTrTockaId> m_levelled;  // for the longitudinal profile alone
    c_RuTrRefListaTock m_kept;  // of the points that the section had before
    struct Told {
        ImportText text;  // what became of its former ground
        std::string section{};
    };
    std::vector<Told> m_told;
    std::set<double> m_gaveWay;  // where regular sections stood
    struct IntoFileSurvey {
        c_RuTrSkupTockId group;
        std::string name;
        c_RuTrTockaIdArray points;
        c_RuTrTockaIdArray former;  // those that were measured again
    };
    std::vector<IntoFileSurvey> m_successors;
    int m_moved = 0;
};
