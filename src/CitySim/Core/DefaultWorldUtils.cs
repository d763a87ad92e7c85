using System.Diagnostics.CodeAnalysis;

namespace CitySim.Core;

/// <summary>Holds the entity world of the city around the player; null while there is none.</summary>
public static class DefaultWorldUtils
{
    static EntityWorld? world;

    /// <summary>Whether the city is paused.</summary>
    internal static bool IsResting { get; private set; }

    public static EntityWorld? DefaultWorld => IsResting ? null : world;

    /// <summary>Creates a world with all systems that aren't marked as manual, and disposes the previous world.</summary>
    public static EntityWorld CreateWorld()
    {
        DisposeWorld();
        return world = new EntityWorld(typeof(DefaultWorldUtils).Assembly);
    }

    /// <summary>Hides the world while the city is paused: <see cref="DefaultWorld"/> is null until it is resumed.</summary>
    public static void SetResting(bool isResting) => IsResting = isResting;

    /// <summary>Disposes the world and everything in it, also if it is paused.</summary>
    public static void DisposeWorld()
    {
        IsResting = false;
        world?.Dispose();
        world = null;
    }

    /// <summary>Returns whether this is the world of the current city, even while the city is paused.</summary>
    internal static bool Holds([NotNullWhen(true)] EntityWorld? other) => other != null && other == world;
}
