/*
 * Writes a route's record and reads it back, part by part in one fixed order. Nothing in the
 * record names the parts, so Save and Load must keep the same sequence, and both stop at the first
 * part that fails. Older file versions are told apart while loading. RouteBeingLoaded keeps the
 * route that is being read where other code can ask for it.
 */
#include "alignment/Alignment.h"
#include "alignment/ground/TerrainLine.h"
#include "alignment/route/BlockObject.h"
#include "alignment/route/Route.h"
#include "model/records/RecordText.h"
#include "model/settings/DesignSettings.h"
#include "model/values/Units.h"

#include <utility>

namespace {

Route* beingLoaded = nullptr;

bool SaveAll(RecordWriter& out, const Route::Alignments& alignments) {
    out.UInt32(alignments.size());
    return std::ranges::all_of(alignments, [&](const auto& alignment) { return alignment->Save(out); });
}

}  // namespace

// The route that was being read before is kept and put back at the end, so loads may be nested if
// they end in reverse order.
RouteBeingLoaded::RouteBeingLoaded(Route* route) : m_before(std::exchange(beingLoaded, route)) {}

RouteBeingLoaded::~RouteBeingLoaded() {
    beingLoaded = m_before;
}

Route* RouteBeingLoaded::Get() {
    return beingLoaded;
}

bool Route::Save(RecordWriter& out) const {
    if (!c_RuMnBaseObject::Save(out)) return false;
    WriteRecordText(out, m_name);
    return m_os->Save(out) && m_niveleta->Save(out) && SaveAll(out, m_dodatneOsi) &&
           SaveAll(out, m_dodatneNivelete) && m_nastavitve->Save(out) && m_vpZemin->Save(out) &&
           m_blockObjects->Save(out) && m_units->Save(out);
}

bool Route::Load(RecordReader& in) {
    if (!c_RuMnBaseObject::Load(in)) return false;
    m_name = ReadRecordText(in);
    return LoadAlignments(in) && m_nastavitve->Load(in) && LoadVpZemin(in) && m_blockObjects->Load(in) &&
           m_units->Load(in);
}

bool Route::LoadAlignments(RecordReader& in) {
    if (!m_os->Load(in) || !m_niveleta->Load(in)) return false;
    // The fixed names replace whatever was read, because FindIndex knows the main alignments by
    // these alone.
    m_os->SetName(std::string(OsName));
    m_niveleta->SetName(std::string(NiveletaName));
    if (!LoadingHas(FileVersion::AdditionalAlignments)) return true;
    return LoadAdditional(in, m_dodatneOsi) && LoadAdditional(in, m_dodatneNivelete);
}

bool Route::LoadAdditional(RecordReader& in, Alignments& alignments) {
    for (std::uint32_t count = in.UInt32(); count > 0; --count)
        if (!alignments.emplace_back(MakeAlignment({}))->Load(in)) return false;
    // With a count of 0 no alignment is loaded, so only this tells whether the count itself was
    // read.
    return in.Ok();
}

bool Route::LoadVpZemin(RecordReader& in) {
    return LoadingHas(FileVersion::TerrainLineOnSurface)
               ? m_vpZemin->Load(in)
               : m_vpZemin->LoadOld(in, static_cast<int>(GetLoadingFileVersion()));
}
