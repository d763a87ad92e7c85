namespace Veyra.Play.Missions;

public static class MissionTime
{
    /// <summary>Milliseconds between two updates of a running clock, whose last digits nobody can read anyway.</summary>
    public const int Pause = 50;

    /// <summary>Formats the time of a race, given in milliseconds, as minutes, seconds and hundredths.</summary>
    public static string Format(long time) => $"{time / 60000:D2}:{time / 1000 % 60:D2}:{time / 10 % 100:D2}";
}
