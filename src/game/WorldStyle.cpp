/*
 * Looks up the style of a world in a fixed table, one row for each world in order, so that the
 * first row belongs to world 1. The caller's number is forced into the table's range before it
 * becomes an index, so a world before the first or past the last still gets a row. The table is
 * constant and built at compile time, which lets callers keep the reference that they get for as
 * long as the program runs.
 */
#include "game/WorldStyle.h"

#include <algorithm>

namespace {

using enum WorldStyle::Row;

// The position of a row is its world number, so a row put in the middle moves all later worlds on
// by one; new worlds go at the end. Of() takes the size from the table itself and needs no change
// then. The values are matched to the fields by position, so speed comes before beat: in
// "lancers", 8 is the speed and 3 the seconds between waves. A list of ways or groups that is too
// short still compiles and leaves null pointers at its end, so keep three ways and six groups in
// each row.
constexpr WorldStyle kStyles[] = {
    {"first flight", {"Loop", "Snake", "Ring"}, WEDGE, 5.5, 4, {"s", "f", "s+s", "t", "f+s", "m+s"}},
    {"wings", {"Side", "Ring", "Train"}, WEDGE, 3.6, 4, {"f+s", "t", "m+f", "p", "t+s", "M+p"}},
    {"siege", {"Column", "Snake", "Zig"}, LINE, 5, 4, {"t+s", "s+f", "m+t", "T+s", "m+s", "T+M"}},
    {"hunters", {"Ring", "Hook", "Eight"}, TEETH, 6, 4.5, {"m+s", "f+t", "M", "s+s", "m+p", "h"}},
    {"falling rocks", {"Zig", "Loop", "Wave"}, STAIRS, 5.5, 3.5, {"r", "s+f", "m+r", "r+s", "R", "R+M"}},
    {"walls", {"Dive", "Side", "Snake"}, LINE, 4.5, 4, {"w", "s+s", "m+w", "w+s", "t+w", "w+w+M"}},
    {"convoys", {"Train", "Column", "Hook"}, FORK, 4.5, 4.5, {"k", "s+f", "m+k", "t+k", "k+s", "M+k"}},
    {"ambushes", {"Rise", "Wave", "Cross"}, WEDGE, 6, 3.5, {"p", "s+f", "t+p", "p+s", "m+p", "p+p+M"}},
    {"swarms", {"Eight", "Spiral", "Ring"}, TEETH, 7, 3, {"s+s", "p", "m+s", "s+s+s", "f+p", "s+M"}},
    {"the narrow pass", {"Column", "Weave", "Snake"}, WEDGE, 5, 4, {"T", "s+s", "T+s", "r+s", "m+f", "T+M"}},
    {"wolf packs", {"Hook", "Cross", "Dive"}, FORK, 6.5, 4.5, {"m+s", "f+f", "M", "s+p", "M+s", "h"}},
    {"crossroads", {"Train", "Cross", "Side"}, LINE, 6, 3.5, {"p", "s+f", "t+p", "p+s", "m+p", "M+p+f"}},
    {"avalanche", {"Zig", "Weave", "Zig"}, STAIRS, 6, 3.2, {"R", "f+s", "m+r", "R+s", "r+f", "R+R+M"}},
    {"fortress", {"Side", "Snake", "Train"}, LINE, 5, 4, {"t+s", "w", "T+f", "t+k", "m+w", "w+M"}},
    {"carousel", {"Ring", "Eight", "Spiral"}, TEETH, 6, 3.5, {"s+s", "p", "t+s", "m+s", "p+s", "M+p"}},
    {"lancers", {"Cross", "Dive", "Column"}, WEDGE, 8, 3, {"f+f", "s", "m+f", "k+f", "f+s+f", "f+f+M"}},
    {"pincers", {"Hook", "Side", "Rise"}, FORK, 6, 3.5, {"p", "p+f", "t+p", "p+p", "m+p", "M+p+p"}},
    {"patrols", {"Train", "Wave", "Loop"}, LINE, 5, 4, {"m+k", "s+f", "k+s", "t+k", "M", "M+k"}},
    {"graveyard", {"Weave", "Snake", "Zig"}, STAIRS, 5, 3.5, {"r+t", "s+s", "T", "f+r", "m+r", "R+M"}},
    {"carriers", {"Spiral", "Dive", "Ring"}, WEDGE, 6.5, 4, {"m+s", "s+p", "m+p", "f+f", "M+s", "h+s"}},
    {"ladders", {"Zig", "Wave", "Weave"}, STAIRS, 6, 3.2, {"f+f", "s+f", "t+f", "f+f+f", "m+f", "M+f+f"}},
    {"hornets' nests", {"Spiral", "Rise", "Eight"}, TEETH, 7.5, 3.2, {"t+s", "p", "T+s", "s+s+s", "m+p", "T+p+M"}},
    {"the tide", {"Wave", "Column", "Train"}, LINE, 5, 3.2, {"w+w", "s", "m+w", "w+s", "r+w", "w+w+w+M"}},
    {"duels", {"Loop", "Hook", "Cross"}, WEDGE, 6, 5, {"m", "f+s", "M", "t+s", "m+p", "h"}},
    {"hail", {"Dive", "Cross", "Zig"}, TEETH, 7.5, 3, {"r+f", "s+s", "m+f", "R", "f+f", "R+f+M"}},
    {"the maze", {"Weave", "Snake", "Side"}, LINE, 4.5, 3.8, {"t+w", "s+s", "T", "w+w", "m+t", "T+w+M"}},
    {"cavalry", {"Cross", "Hook", "Train"}, FORK, 8, 3, {"k+f", "p", "m+f", "f+s+f", "k+p", "M+k+f"}},
    {"spiral arms", {"Spiral", "Ring", "Wave"}, WEDGE, 6.5, 3.2, {"s+s", "p", "m+s", "r+s", "p+s", "p+p+M"}},
    {"blockade", {"Side", "Column", "Rise"}, LINE, 5, 4, {"w+s", "t+k", "m+w", "T+s", "M", "h+w"}},
    {"stampede", {"Column", "Zig", "Dive"}, STAIRS, 8, 2.8, {"k+k", "f+f", "m+k", "r+k", "s+s+f", "R+k+M"}},
    {"wolves and stones", {"Hook", "Cross", "Weave"}, FORK, 6.5, 4, {"m+r", "s+f", "M", "R+s", "M+r", "h+r"}},
    {"clockwork", {"Ring", "Train", "Ring"}, TEETH, 5.5, 2.8, {"s+f", "t+s", "f+p", "w+s", "m+f", "M+p+f"}},
    {"trenches", {"Column", "Snake", "Rise"}, LINE, 5.5, 3.8, {"T+k", "s+s", "t+k", "w+s", "m+k", "T+k+M"}},
    {"raiders", {"Rise", "Hook", "Spiral"}, WEDGE, 7.5, 3, {"p", "s+s", "m+p", "p+f", "k+p", "p+p+M"}},
    {"bombardment", {"Dive", "Weave", "Wave"}, STAIRS, 6, 3.5, {"t+r", "f+s", "T+r", "R+f", "m+t", "T+R+M"}},
    {"armada", {"Train", "Loop", "Column"}, FORK, 5, 4.5, {"m+k", "f+f", "M", "k+s", "M+k", "h+k"}},
    {"maelstrom", {"Spiral", "Eight", "Weave"}, TEETH, 7.5, 2.8, {"s+s+s", "r+s", "m+s", "p+s", "R+s", "p+p+M"}},
    {"the last line", {"Side", "Cross", "Train"}, LINE, 5.5, 3.5, {"w+w", "t+p", "T+w", "s+s+f", "M+w", "h+w"}},
    {"royal guard", {"Ring", "Hook", "Wave"}, WEDGE, 6.5, 4.5, {"f+f", "m", "p+f", "t+k", "m+f", "M+f"}},
    {"the gate", {"Rise", "Spiral", "Cross"}, FORK, 7, 3.2, {"w+p", "T+s", "R+f", "M+k", "p+p+f", "h+T"}}};

}

// Returns a reference into the table, not a copy, and has no failure value: a number out of range
// yields the nearest row.
const WorldStyle& WorldStyle::Of(int world) {
  // The clamp works on int, before the cast, because a negative number cast to size_t would become
  // a huge index. World 0 becomes 1 and reads index 0; with the 40 rows above, world 41 becomes 40
  // and reads index 39.
  return kStyles[size_t(std::clamp(world, 1, int(std::size(kStyles)))) - 1];
}
