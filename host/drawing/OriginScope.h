#pragma once

#include "host/drawing/HostGraphicalInterface.h"

// While it stands, the drawing interface draws from another origin.
class OriginScope {
public:
    OriginScope(double x, double y) {
        GetGraphicalInterface().GetOrigin(m_xBefore, m_yBefore);
        GetGraphicalInterface().SetOrigin(x, y);
    }
    ~OriginScope() { GetGraphicalInterface().SetOrigin(m_xBefore, m_yBefore); }
    OriginScope(const OriginScope&) = delete;
    OriginScope& operator=(const OriginScope&) = delete;

private:
    double m_xBefore = 0;
    double m_yBefore = 0;
};
