/*
 * Ties the names of the cross section commands to the functions that run them. The pairs stand in
 * one table that is complete at compile time, and RegisterPpCommands hands it over whole. So a new
 * command needs an entry in the table and a function from one of the included headers, but no
 * further call here.
 */
#include "xsedit/SectionCommands.h"

#include "design/objects/DesignObject.h"
#include "host/modules/CommandTable.h"
#include "road/ui/commands/CommandObject.h"
#include "road/ui/commands/StationCommands.h"
#include "xsedit/elements/AreaCommands.h"
#include "xsedit/elements/ElementCommands.h"
#include "xsedit/labels/BlockLabels.h"
#include "xsedit/labels/Dimensions.h"
#include "xsedit/library/CharacteristicCommands.h"
#include "xsedit/masks/BodyHatches.h"
#include "xsedit/masks/PointMasks.h"
#include "xsedit/polylines/PolylineCommands.h"
#include "xsedit/sections/WholeSections.h"

namespace {

// The wrapper belongs to the entry: adding sections goes through OnRoad, the commands on a drawn
// section through InDrawing. Four names share MaskCommand and differ only in its argument, so a
// wrong one there would still compile. RuViPpMaskTabelaPodPp is registered like the others, but
// with NoEffect in place of a command.
constexpr CommandEntry Commands[] = {
    Named("RuViPrProfilAdd", OnRoad<AddSectionsCommand>),
    Named("RuViPpDraw", InDrawing<DrawSectionCommand>),
    Named("RuViPpDelete", InDrawing<DeleteSectionCommand>),
    Named("RuViPpNovaTt", InDrawing<AddTerrainPointsCommand>),
    Named("RuViPpBrisiTt", InDrawing<RemoveTerrainPointsCommand>),
    Named("RuViPrPrAddElem", InDrawing<ElementMenuCommand>),
    Named("RuViPrPrDeleteElem", InDrawing<DeleteElementsCommand>),
    Named("RuViPpEditPovrsina", InDrawing<AreaMenuCommand>),
    Named("RuViPpEditElemPoint", InDrawing<EditElementPointsCommand>),
    Named("RuViPpEditHecrasExportPoints", InDrawing<MaskCommand<MarkedPoints::ForRiverExport>>),
    Named("RuViPpMaskTrupLine", InDrawing<MaskCommand<MarkedPoints::InPlan>>),
    Named("RuViPpMaskTrupLineVP", InDrawing<MaskCommand<MarkedPoints::InProfile>>),
    Named("RuViPpMaskVisinskaSituacija", InDrawing<MaskCommand<MarkedPoints::ForStakeOut>>),
    Named("RuViPpMaskTabelaPodPp", NoEffect),
    Named("RuViPpPovrsinaMasaOdDoTotal", InDrawing<TotalsBetweenCommand>),
    Named("RuViPpTrimExtendElem", InDrawing<TrimExtendCommand>),
    Named("RuViPpSrafure", InDrawing<EditHatchesCommand>),
    Named("RuViPpKarakteristicni", InDrawing<EditCharacteristicsCommand>),
    Named("RuViPpSnimiElemente", InDrawing<SaveElementsCommand>),
    Named("RuViPpNovFromPoly", InDrawing<NewElementFromPolylineCommand>),
    Named("RuViPpUpdateFromPoly", InDrawing<UpdateFromPolylineCommand>),
    Named("RuViPpZamenjavaFromPoly", InDrawing<ReplaceByPolylineCommand>),
    Named("RuViPpDopolniFromPoly", InDrawing<CompleteByPolylineCommand>),
    Named("RuViPpZamenjajTipTocke", InDrawing<ChangePointKindCommand>),
    Named("RuViPpDimenzije", InDrawing<AddDimensionsCommand>),
    Named("RuViPpBlock", InDrawing<AddBlocksCommand>),
    Named("RuViPpBlockKota", InDrawing<AddHeightMarksCommand>),
    Named("RuViPpBlockNaklon", InDrawing<AddSlopeLabelsCommand>),
    Named("RuViPpBlockPovrsine", InDrawing<AddAreaListCommand>),
    Named("RuViPpObjectCopy", InDrawing<CopyElementsCommand>),
};

}  // namespace

// The table has static storage, so it outlives this call and may be referred to for as long as the
// module is loaded.
void RegisterPpCommands() {
    AddCommands("RUVI", Commands);
}
