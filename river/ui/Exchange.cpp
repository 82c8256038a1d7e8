/*
 * Lets the user export a river's sections to a HEC-RAS geometry file and import water levels from
 * a results file. Both commands ask for a path first and end quietly if none is chosen. The
 * exchange functions do the converting and matching, while the code here handles the files and
 * tells the user what was left out or looks doubtful. Failures stop a command with a message,
 * whereas remarks about single sections go to the command line after the work is done.
 */
#include "river/ui/Exchange.h"

#include "design/workspace/Workspace.h"
#include "host/text/PathParts.h"
#include "model/values/FlagList.h"
#include "platform/editor/input/UserDialogs.h"
#include "platform/os/Files.h"
#include "platform/os/ShownNames.h"
#include "river/RegulationObject.h"
#include "river/exchange/GeometryFile.h"
#include "river/exchange/ResultsFile.h"
#include "river/ui/RiverTexts.h"
#include "road/sections/SectionProblems.h"
#include "road/ui/shared/Questions.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

// It begins beside the workspace.
std::optional<std::string> ChooseFile(const char* filter, const char* extension, bool save) {
    FileQuestion question;
    question.save = save;
    question.isForOtherPrograms = save;
    question.filter = filter;
    question.defaultExtension = extension;
    ReplacePathParts(GetCurrentWorkspace()->GetPath(), question.folder, nullptr, nullptr, "", "");
    return GetUserDialogs().chooseFile(question);
}

template <typename... Values>
void ShowError(RiverText text, const Values&... values) {
    RuviMessageBoxText(FormatText(LoadRuviString(text), values...), MessageButtons::Ok, MessageIcon::Error);
}

// Puts all names into one message, and prints nothing for an empty list, so callers needn't check
// first.
void NameSections(RiverText text, const std::vector<const c_RuMnPrProfilDef*>& sections) {
    std::string names;
    for (const c_RuMnPrProfilDef* section : sections) AddToList(names, section->GetName());
    if (!names.empty()) acedPrompt("\n" + FormatText(LoadRuviString(text), names));
}

// The test is a plain function pointer, so a lambda passed here can't capture anything.
void NameSections(RiverText text, std::span<const ExportedSection> sections,
                  bool (*isMeant)(const ExportedSection&)) {
    std::vector<const c_RuMnPrProfilDef*> meant;
    for (const ExportedSection& exported : sections)
        if (isMeant(exported)) meant.push_back(exported.section);
    NameSections(text, meant);
}

// The height is filled in by the call and counts only if that succeeds; otherwise the 0 would pass
// for a real bed height.
std::optional<double> BedHeight(const ExportedSection& exported) {
    double height = 0;
    return exported.section->GetNiveletaHeight(height) ? std::optional(height) : std::nullopt;
}

std::optional<double> LowestGround(const ExportedSection& exported) {
    // Without points min_element would return the end, which mustn't be dereferenced.
    if (exported.surface.empty()) return {};
    const auto heightOf = [](const c_HecRasPoint& point) { return point.place.z; };
    return heightOf(*std::ranges::min_element(exported.surface, {}, heightOf));
}

// In the file the water flows towards the first section. Where no bed is laid yet, the ground has the old
// one.
bool FlowsUphill(std::span<const ExportedSection> sections) {
    // The ground is used only if fewer than two sections have a bed height; the two kinds are
    // never mixed in one comparison.
    for (const auto heightOf : {BedHeight, LowestGround}) {
        std::vector<double> heights;
        for (const ExportedSection& section : sections)
            if (const std::optional<double> height = heightOf(section)) heights.push_back(*height);
        // Only the outermost known heights are compared, and sections rise by station. With 210.4
        // at the first and 209.8 at the last, the water would have to climb towards the first.
        // Rises in between go unnoticed.
        if (heights.size() > 1) return heights.back() < heights.front();
    }
    return false;
}

void TellWhatIsMissing(const c_RuRgRegulacijaObject& river, std::span<const ExportedSection> sections) {
    if (river.GetFlagList(MarkedPoints::ForRiverExport).empty()) Tell(RiverText::NothingMarked);
    // A single point makes no ground line, so it is reported like none. The tests are independent
    // of each other, and a section may be named in several messages.
    NameSections(RiverText::WithoutGround, sections,
                 [](const ExportedSection& section) { return section.surface.size() < 2; });
    NameSections(RiverText::WithoutBanks, sections,
                 [](const ExportedSection& section) { return !section.banks; });
    NameSections(RiverText::BesideBanks, sections,
                 [](const ExportedSection& section) { return section.isBesideBanks; });
    NameSections(RiverText::BankInChannel, sections,
                 [](const ExportedSection& section) { return section.hasBankInChannel; });
    NameSections(RiverText::WithoutMarkedPoints, sections,
                 [](const ExportedSection& section) { return section.lacksMarkedPoints; });
    NameSections(RiverText::WithoutCorners, sections,
                 [](const ExportedSection& section) { return section.leavesOutCorners; });
    NameSections(RiverText::CrossingSections, FindCrossing(sections));
    for (const SectionProblemRange& range : FindSectionProblems(river))
        if (!range.element.empty()) acedPrompt("\n" + DescribeSectionProblem(river, range));
}

// Adds to the message that no result fits which rivers the file has levels for. It is empty if the
// file has the river's full name, since then the name isn't the cause, and also if no stream has a
// name.
std::string DescribeOtherRivers(const c_RuRgRegulacijaObject& river, const HecRasResults& results) {
    const std::string own = HecRasStreamId(river);
    std::string others;
    for (const std::string& stream : GetStreams(results.sections)) {
        if (EqualsNoCase(stream, own)) return {};
        if (!stream.empty()) AddToList(others, stream);
    }
    return others.empty() ? "" : FormatText(LoadRuviString(RiverText::LevelsOfOthers), others, own);
}

}  // namespace

void ExportHecRasGeo(c_RuRgRegulacijaObject& river) {
    const auto path = ChooseFile("HEC-RAS geometry (*.geo)|*.geo|All files (*.*)|*.*||", "geo", true);
    if (!path) return;

    river.TakeBackBregTocke();
    std::vector<ExportedSection> sections;
    std::vector<const c_RuMnPrProfilDef*> offAxis;
    for (c_RuMnPrProfilDef& section : river.GetPrProfilDefSeznam().Items()) {
        // A section that can't be exported is left out of the file and remembered, so that it can
        // be named afterwards.
        if (std::optional<ExportedSection> exported = ExportSection(river, section))
            sections.push_back(std::move(*exported));
        else
            offAxis.push_back(&section);
    }
    // The remarks below come only after the file is written: they don't prevent the export, and
    // after a failure they aren't shown.
    if (SaveFile(*path, WriteHecRasGeo(river, sections)) != FileCause::None)
        return ReportFailure(FormatText(LoadRuviString(RiverText::CannotWrite), *path));
    if (FlowsUphill(sections)) Tell(RiverText::FlowsUphill);
    NameSections(RiverText::OffAxis, offAxis);
    TellWhatIsMissing(river, sections);
    RuviMessageBox(RiverText::Exported);
}

void ImportHecRasWaterEl(c_RuRgRegulacijaObject& river) {
    const auto path = ChooseFile("HEC-RAS results (*.sdf)|*.sdf|All files (*.*)|*.*||", "sdf", false);
    if (!path) return;
    std::string content;
    if (ReadFile(*path, content) != FileCause::None)
        return ReportFailure(FormatText(LoadRuviString(RiverText::CannotRead), *path));

    const HecRasResults results = ReadHecRasCrossSections(content);
    // Checked before the river is touched, so a damaged file leaves its levels as they were.
    if (results.damagedLine) return ShowError(RiverText::ResultsDamaged, *path, *results.damagedLine);
    const auto applied = ApplyHecRasWaterElevations(river, results.sections);
    // Nothing has been changed in this case either.
    if (!applied) return ShowError(RiverText::NoResults, *path, DescribeOtherRivers(river, results));
    const int count = river.GetPrProfilDefSeznam().GetCount();
    // Each section without a level is listed once, so the difference is the number that got one:
    // of 12 sections with 3 listed, 9.
    acedPrompt("\n" + FormatText(LoadRuviString(RiverText::LevelsImported),
                                 count - int(applied->without.size()), count));
    // There is a first section here, because levels were applied from at least one. Its count of
    // levels stands for the whole file in this message.
    if (const int levels = results.sections.front().levelCount; levels > 1)
        acedPrompt("\n" + FormatText(LoadRuviString(RiverText::FirstOfSeveral), levels,
                                     results.firstFlood.empty() ? "" : ": " + results.firstFlood));
    NameSections(RiverText::WithoutLevel, applied->without);
    NameSections(RiverText::CalculatedElsewhere, applied->elsewhere);
    // The levels are already set by now; this only warns that the file's name fits another river
    // as well.
    if (!applied->alike.empty())
        acedPrompt("\n" + FormatText(LoadRuviString(RiverText::NamedAlike), applied->alike));
}
