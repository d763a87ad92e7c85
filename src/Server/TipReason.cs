namespace Veyra.Server;

/// Why something that a player sends doesn't happen: rows of the table Tip, which his game says in his language.
enum TipReason
{
    None = 0,
    TooFast = 1,
    TooLong = 2,
    RefusedWord = 3,
    NobodyThere = 4,
    TooManyStrangers = 5,
    TooOften = 6,
    NobodyFound = 40,
    MatchFailed = 41,
    LiftsStill = 42,
    FloorLocked = 43,
    NoLift = 44,
    YardTaken = 45,
    GaveUp = 46,
}
