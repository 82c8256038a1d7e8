#pragma once

class c_RuMnPrElement;
class c_RuMnPrProfil;

// A track's formation goes up and down with the cant, which also decides on which side of the track it
// breaks, and how wide it is. What the user has put on it stays whole and in its place:
// - What stands beside the track keeps its distance from that, and goes up and down with its foot.
// - What reaches up to the trains, as a platform's edge or a gantry, keeps its height over the rails.
// - A wall at the edge goes with that.
// - A layer follows the formation all the way.
// Once the element is whole.
void StandOnFormation(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
