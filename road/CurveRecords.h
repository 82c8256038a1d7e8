#pragma once

#include "alignment/curves/Curve.h"
#include "model/objects/IdRemap.h"
#include "model/objects/ObjectRef.h"
#include "model/records/RecordList.h"

// What a design object keeps for each curve of its axis: plain values with a Save and a Load. That of a
// removed curve stays for undo, but isn't saved.
template <typename Record>
class CurveRecords {
public:
    bool Lookup(const c_RuMnKrivina* curve, Record& record) const {
        if (!curve) return false;
        const auto found = std::ranges::find(m_entries, curve->GetId(), &Entry::CurveId);
        if (found == m_entries.end()) return false;
        record = found->record;
        return true;
    }

    void SetAt(const c_RuMnKrivina* curve, const Record& record) {
        const c_RuMnObjectRef key(curve);
        if (const auto found = std::ranges::find(m_entries, key, &Entry::curve); found != m_entries.end())
            found->record = record;
        else
            m_entries.push_back({key, record});
    }

    int GetCount() const { return static_cast<int>(m_entries.size()); }

    bool Save(RecordWriter& out) const {
        std::vector<Entry> saved = m_entries;
        std::erase_if(saved, std::not_fn(&Entry::HasCurve));
        return SaveRecords(out, saved);
    }

    // After the axis: a record whose curve isn't found is dropped.
    bool Load(RecordReader& in) {
        if (!LoadRecords(in, m_entries)) return false;
        // Under a remap the references find their curves only when all has been read.
        if (!IsObjectIdRemapActive()) std::erase_if(m_entries, std::not_fn(&Entry::HasCurve));
        return true;
    }

private:
    struct Entry {
        c_RuMnObjectRef curve;
        Record record;

        c_RuMnBaseObjectId CurveId() const { return curve.GetId(); }
        bool HasCurve() const {
            const c_RuMnKrivina* found = curve.GetObjectPtr<c_RuMnKrivina>();
            return found && !found->IsErased();
        }
        bool Save(RecordWriter& out) const { return curve.Save(out) && record.Save(out); }
        bool Load(RecordReader& in) { return curve.Load(in) && record.Load(in); }
    };

    std::vector<Entry> m_entries;
};
