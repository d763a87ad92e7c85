using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// Date and hour of the city, in seconds since the first of January 2024. They stand still while the server does.
sealed class DayTime
{
    /// Game seconds in a real one.
    const int Ratio = 24;

    const double Day = 86400;

    /// After four years the calendar begins anew, so that the number stays small.
    const double Round = 1461 * Day;

    /// On the first of May, at noon.
    const double Beginning = 121.5 * Day;

    readonly Database database;
    readonly TimeProvider clock;
    readonly double start;
    readonly long opened;

    internal DayTime(Database database, TimeProvider clock)
    {
        this.database = database;
        opened = clock.GetTimestamp();
        this.clock = clock;
        start = database.Read("SELECT value FROM world WHERE name = 'day time'", static row => row.GetDouble(0)).FirstOrDefault(Beginning);
    }

    internal TimeInfo Now => new() { NowDayTime = (int)Seconds, TimeRatio = Ratio };

    double Seconds => (start + clock.GetElapsedTime(opened).TotalSeconds * Ratio) % Round;

    internal void Save() => database.Run("INSERT OR REPLACE INTO world VALUES ('day time', $now)", ("$now", Seconds));
}
