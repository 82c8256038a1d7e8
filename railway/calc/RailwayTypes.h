#pragma once

#include "xsection/calc/SectionTypes.h"

// The types of what a railway's calculation builds, beside those of the road's.
namespace Type {

// It takes the place of a carriageway, and the base course is its sub-ballast.
inline constexpr CarriagewayTypes Formation{SingleCarriageway.planumPoint,
                                            {"PLANUM"},
                                            {{{"PLANUMD1"}, {"PLANUMD2"}, {"PLANUMD3"}}},
                                            SingleCarriageway.upperBaseCourse,
                                            SingleCarriageway.baseCourse};

// Over the middle of the track, at the height of the grade line. What the user builds beside a track is held
// there.
inline constexpr TypeName TrackPoint{"OS_TIRA"};
inline constexpr TypeName Ballast{"GREDA"};
inline constexpr TypeName BallastSlope{"GREDA_BREG_LEVO", "GREDA_BREG_DESNO"};
inline constexpr TypeName RailTop{"RUVI_GRT"};

// Labels, and the block of rails and sleeper.
inline constexpr TypeName TrackBlock{"__Opis_Tirnica"};
inline constexpr TypeName GradeHeightLabel{"__Opis_GRT"};
inline constexpr TypeName FormationEdgeLabel{"__Opis_KotaPlanumLevo", "__Opis_KotaPlanumDesno"};
inline constexpr TypeName FormationFallLabel{"__Opis_KotaPlanumNaklon"};
inline constexpr TypeName FormationAtAxisLabel{"__Opis_PlanumVOsi"};
inline constexpr TypeName BaseCourseAtAxisLabel{"__Opis_TamponVOsi"};

// What the survey has marked. A section's second track or pole has these names with "_2", and so on.
inline constexpr TypeName ExistingTrackBlock{"__Opis_Tirnica_ObstTir"};
inline constexpr TypeName ExistingRailLabel{"__Opis_GRT_ObstTir_Levo", "__Opis_GRT_ObstTir_Desno"};
inline constexpr TypeName TrackShiftLabel{"__Opis_ObstTir_Zamik"};
inline constexpr TypeName TrackLiftLabel{"__Opis_ObstTir_Visinska_Razlika"};
inline constexpr TypeName Pole{"RUVI_DROG"};
inline constexpr TypeName PoleDimension{"__Opis_DrogOddaljenost"};
inline constexpr TypeName Hook{"RUVI_KAVELJ"};
inline constexpr TypeName HookLabel{"__Opis_KotaKavelj"};

}  // namespace Type

// The layers of a railway's own begin so.
inline constexpr std::string_view RailwayLayerPrefix = "RURL_";

// Adds those of track and formation that the map lacks.
void RegisterRailwayTypes(c_RuMnPrElemTipMap& types);
