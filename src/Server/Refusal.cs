/*
 * Numbers the reasons that a RefusedException can carry; the client picks its text by the number,
 * so a changed value would show players another message.
 */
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
    NotHisToWear = 30,
    LevelTooLow = 40,
    NotLeader = 41,
    NotReady = 42,
    TooHeavy = 43,
    LockerFull = 44,
    LiftsStill = 45,
    FloorLocked = 46,
}
