namespace Veyra.Server.World;

/// <summary>A blow with the bare fist: its reach in metres, the damage, and the seconds from its beginning until it lands.</summary>
sealed record Blow(string Name, float Reach, double Amount, double Meets)
{
    /// <summary>A neighbour's punch, slow enough to be dodged.</summary>
    internal static readonly Blow Slow = new("Attack2", 1.2f, 8, 0.6);

    /// <summary>A neighbour's push.</summary>
    internal static readonly Blow Push = new("", 1.2f, 0, 0.2);

    /// <summary>A player's first punch. Clients report the first two punches by <see cref="Name"/>.</summary>
    internal static readonly Blow Left = new("Attack1", 1.1f, 6, 0);

    /// <summary>A player's second punch.</summary>
    internal static readonly Blow Right = new("Attack2", 1.1f, 6, 0);

    /// <summary>A player's swing. Clients report it without a name, as an ordinary hit.</summary>
    internal static readonly Blow Swing = new("Attack3", 1.3f, 12, 0);

    /// <summary>A player's push. Clients report it without a name, as an ordinary hit.</summary>
    internal static readonly Blow Shove = new("", 1, 0, 0);

    internal static readonly Dictionary<string, Blow> ByName = new() { [Left.Name] = Left, [Right.Name] = Right };
}
