namespace Veyra.Play.Matches;

/// <summary>Formats the places and results of a race.</summary>
static class Places
{
    /// <summary>Returns the ending of an ordinal number such as "st". Empty in all languages but English.</summary>
    internal static string SuffixOf(int place) =>
        LocalizationManager.CurLanguage != EGameLanguage.English ? "" : (place % 100, place % 10) switch
        {
            (11 or 12 or 13, _) => "th", (_, 1) => "st", (_, 2) => "nd", (_, 3) => "rd", _ => "th",
        };

    /// <summary>Returns the time of the finish, or the key of a text that says why there is none.</summary>
    internal static string ResultOf(GamePlayerData player) => player.HasGivenUp ? "#已放弃" : player.IsStillPlaying ? "#还在比赛"
        : player.extraParam2 == 0 ? "#未完赛" : MissionTime.Format(player.extraParam2);
}
