namespace Veyra.Server;

/// Rows of the table ErrorCode.
enum Refusal
{
    None = 0,
    LoginExpired = 5,
    TooLittleMoney = 7,
    TooFewThings = 9,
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
    SoldOut = 24,
    NewGoods = 25,
    NotBought = 26,
    NotHisToWear = 30,
}
