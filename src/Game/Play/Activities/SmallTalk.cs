namespace Veyra.Play.Activities;

/// <summary>What people say depends on the hour, the weather and what the player has done last. Each has a few short talks.</summary>
static class SmallTalk
{
    /// Seconds for which one speaks of a mission that was won.
    const double News = 600;

    /// <summary>What is added to the name of a talk, and when it fits. The one without a condition always does.</summary>
    static readonly (string Occasion, Func<bool> Fits)[] occasions =
    [
        ("", static () => true),
        ("Wanted", static () => DataManager.Player?.WantedStatusData is { WantedStatusLevel: > 0 }),
        ("Work", static () => MissionManager.WonAt is { } at && Time.Now - at < News),
        ("Rain", static () => WeatherProxy.Now.Rain > 0.2f),
        ("Morning", static () => DayTimeManager.Hour is > 5 and < 11),
        ("Night", static () => WeatherProxy.isNight),
    ];

    /// Grows with each talk, so that nobody says the same twice in a row.
    static int talks;

    /// <summary>One of those that fit now. People next to each other begin with different ones.</summary>
    internal static string Choose(TalkBook book, string name, ulong person)
    {
        var fitting = occasions.Where(occasion => book.Talks.ContainsKey(name + occasion.Occasion) && occasion.Fits()).ToArray();
        return name + fitting[(int)((person + (ulong)talks++) % (ulong)fitting.Length)].Occasion;
    }
}
