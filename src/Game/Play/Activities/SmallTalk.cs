namespace Veyra.Play.Activities;

/// <summary>
/// Selects what characters say by the time, the weather and the player's recent actions. Each character has several short talks.
/// </summary>
static class SmallTalk
{
    /// <summary>Seconds after a successful mission during which characters mention it.</summary>
    const double News = 600;

    /// <summary>Suffixes of the talks' names, with their conditions. The empty suffix always applies.</summary>
    static readonly (string Occasion, Func<bool> Fits)[] occasions =
    [
        ("", static () => true),
        ("Wanted", static () => DataManager.Player?.WantedStatusData is { WantedStatusLevel: > 0 }),
        ("Work", static () => MissionManager.WonAt is { } at && Time.Now - at < News),
        ("Rain", static () => WeatherProxy.Now.Rain > 0.2f),
        ("Morning", static () => DayTimeManager.Hour is > 5 and < 11),
        ("Night", static () => WeatherProxy.isNight),
    ];

    /// <summary>Number of conversations so far. It ensures that nobody says the same thing twice in a row.</summary>
    static int talks;

    /// <summary>Returns the name of a talk that matches the situation. Characters with consecutive IDs begin with different ones.</summary>
    internal static string Choose(TalkBook book, string name, ulong person)
    {
        var fitting = occasions.Where(occasion => book.Talks.ContainsKey(name + occasion.Occasion) && occasion.Fits()).ToArray();
        return name + fitting[(int)((person + (ulong)talks++) % (ulong)fitting.Length)].Occasion;
    }
}
