using Veyra.NetModule;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// The hour of the city. It stands still while the server does.
sealed class DayTime
{
    /// Game seconds in a real one.
    const int Ratio = 24;

    const double Day = 86400, Noon = Day / 2;

    readonly Database database;
    readonly TimeProvider clock;
    readonly double start;
    readonly long opened;

    internal DayTime(Database database, TimeProvider clock)
    {
        (this.database, this.clock, opened) = (database, clock, clock.GetTimestamp());
        start = database.Read("SELECT value FROM world WHERE name = 'day time'", static row => row.GetDouble(0)) is [var stored] ? stored : Noon;
    }

    internal TimeInfo Now => new() { NowDayTime = (int)Seconds, TimeRatio = Ratio };

    double Seconds => (start + clock.GetElapsedTime(opened).TotalSeconds * Ratio) % Day;

    internal void Save() => database.Run("INSERT OR REPLACE INTO world VALUES ('day time', $now)", ("$now", Seconds));
}
