#pragma once

class c_RuMnPrProfil;
class SectionSide;

// A layer of asphalt that the user has edited keeps the corners that it had under inserted ones of the
// surface. Where one of those has gone, or now lies between other corners, that of the layer goes too. What
// the user has built on either stays where it is, and follows the layer.
void LoseCornersWithSurface(const SectionSide& drawn, const c_RuMnPrProfil& built);
