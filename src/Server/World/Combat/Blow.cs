namespace Veyra.Server.World;

/// A blow with the bare fist: how far it reaches in metres, what it takes, and when it meets after it has begun, in seconds.
sealed record Blow(string Name, float Reach, double Amount, double Meets)
{
    /// Those of neighbours. One sees them coming.
    internal static readonly Blow Slow = new("Attack2", 1.2f, 8, 0.6), Push = new("", 1.2f, 0, 0.2);

    /// Those of players, by the names of their key frames; the last two come as hits.
    internal static readonly Blow Left = new("Attack1", 1.1f, 6, 0), Right = new("Attack2", 1.1f, 6, 0), Swing = new("Attack3", 1.3f, 12, 0),
        Shove = new("", 1, 0, 0);

    internal static readonly Dictionary<string, Blow> ByName = new() { [Left.Name] = Left, [Right.Name] = Right };
}
