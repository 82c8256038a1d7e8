#pragma once

#include "xsection/points/PointReference.h"

#include <functional>

// Stands while elements are read that name points by the numbers which these had before.
class PointRenumbering {
public:
    // Is given a reference as it was stored.
    using NewNumber = std::function<std::int32_t(const c_RuMnPrPointReference&)>;

    explicit PointRenumbering(NewNumber newNumber);
    ~PointRenumbering();
    PointRenumbering(const PointRenumbering&) = delete;
    PointRenumbering& operator=(const PointRenumbering&) = delete;

private:
    NewNumber m_newNumber;
    const NewNumber* m_outer;
};
