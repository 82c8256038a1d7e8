/*
 * Keeps one flag for the whole program, which each scope raises and then puts back, so scopes may
 * nest.
 */
#include "model/records/Comparing.h"

#include <utility>

namespace {

bool isComparing = false;

}  // namespace

ComparingScope::ComparingScope() : m_before(std::exchange(isComparing, true)) {}

ComparingScope::~ComparingScope() {
    isComparing = m_before;
}

bool IsComparing() {
    return isComparing;
}
