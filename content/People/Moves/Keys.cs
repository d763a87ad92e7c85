using System.Globalization;

namespace People.Moves;

/// <summary>Reads a curve that is written as "time:value time:value".</summary>
static class Keys
{
    internal static Curve Of(string text) => new([.. text.Split(' ').Select(static key =>
    {
        var parts = key.Split(':');
        return new Vector2(float.Parse(parts[0], CultureInfo.InvariantCulture), float.Parse(parts[1], CultureInfo.InvariantCulture));
    })], isSmooth: true);
}
