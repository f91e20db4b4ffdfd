#pragma once

namespace grindle {

class Container;
class GameProgram;
struct Options;

// Opens the match that the command line asks for, in place of a login. Whoever wants a hero, others
// or a picture plays as a guest, who owns every hero.
void GoStraightIntoMatch(GameProgram& program, Container& session, const Options& options);

// Looks for unknown levels and heroes, and throws a UsageError.
void CheckNames(const Options& options);

// Chooses the wanted hero once the match is there, or the first one. Whether he has it.
bool TakeWantedHero(GameProgram& program, const Options& options);

}  // namespace grindle
