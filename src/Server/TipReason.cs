namespace Veyra.Server;

/// <summary>Reasons for which a player's message or action is refused: row numbers of the table Tip, whose texts clients show.</summary>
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
    Befriended = 47,
    BefriendedToo = 48,
    TooPoor = 49,
}
