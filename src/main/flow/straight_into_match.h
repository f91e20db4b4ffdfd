#pragma once

namespace grindle {

class Container;
class GameProgram;
struct Options;

// In place of a login: the match that the command line asks for. Whoever wants a hero, others or a
// picture plays as a guest, who owns every hero.
void GoStraightIntoMatch(GameProgram& program, Container& session, const Options& options);

// Throws a UsageError for levels and heroes that there are not.
void CheckNames(const Options& options);

// Once the match is there; the first one, if none was named. Whether he has it.
bool TakeWantedHero(GameProgram& program, const Options& options);

}  // namespace grindle
