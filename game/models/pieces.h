#pragma once

namespace pugi {
class xml_node;
}

namespace game {
class Scenery;

// Builds what a strip's file lists. Every element is a piece of scenery at x metres from the middle of the
// strip and z metres down the strip:
//   <tree side="both" x="17 46" z="-10 900" count="90"/>      anywhere in that field where there is room
//   <pole side="right" x="18" z="10 1000" step="34"/>         one every 34 m
//   <hangar side="left" x="34" z="70"/>                       just one
// Two numbers are a range that each piece picks from. The other attributes belong to the pieces.
void BuildPieces(Scenery& scenery, const pugi::xml_node& list);
}  // namespace game
