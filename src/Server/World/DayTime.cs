using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>The date and hour of the city, in seconds since 1 January 2024. Time stops while the server is off.</summary>
sealed class DayTime
{
    /// <summary>Game seconds in a real second.</summary>
    const int Ratio = 24;

    const double Day = 86400;

    /// <summary>Length of the calendar in seconds. It restarts after four years, so that the number stays small.</summary>
    const double Round = 1461 * Day;

    /// <summary>Time in a new city: noon on the first of May.</summary>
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
