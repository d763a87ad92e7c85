namespace Veyra.Server;

/// Rows of the table ErrorCode.
enum Refusal
{
    None = 0,
    LoginExpired = 5,
    TooLittleMoney = 7,
    TooFewThings = 9,
    OthersThing = 10,
    NotOffered = 12,
    TeamFull = 13,
    NoTeam = 14,
    OthersAccount = 15,
    NoPassiveModeNow = 16,
    NothingKept = 17,
    TooOften = 18,
    BagFull = 19,
    TooFar = 20,
    InUse = 21,
    KeptForOther = 22,
    Gone = 23,
    NoKerb = 24,
    NotBroughtHere = 25,
    Wrecked = 26,
    NothingToMend = 27,
    DoesntFit = 28,
    NotHisToWear = 30,
    TooSmall = 51,
    OnFootOnly = 61,
    NotWhileWanted = 62,
    BusyElsewhere = 63,
    TooFewPlayers = 64,
}
