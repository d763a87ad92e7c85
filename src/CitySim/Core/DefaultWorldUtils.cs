namespace CitySim.Core;

/// <summary>Holds the entity world of the city around the player; null while there is none.</summary>
public static class DefaultWorldUtils
{
    static EntityWorld? resting;

    public static EntityWorld? DefaultWorld { get; private set; }

    /// <summary>Creates a world with all systems that aren't marked as manual, and disposes the previous world.</summary>
    public static EntityWorld CreateWorld()
    {
        DisposeWorld();
        return DefaultWorld = new EntityWorld(typeof(DefaultWorldUtils).Assembly);
    }

    /// <summary>Hides the world while the city is paused: <see cref="DefaultWorld"/> is null until it is resumed.</summary>
    public static void SetResting(bool isResting)
    {
        if (isResting)
            (resting, DefaultWorld) = (DefaultWorld ?? resting, null);
        else
            (resting, DefaultWorld) = (null, DefaultWorld ?? resting);
    }

    /// <summary>Disposes the world and everything in it, also if it is paused.</summary>
    public static void DisposeWorld()
    {
        SetResting(false);
        DefaultWorld?.Dispose();
        DefaultWorld = null;
    }
}
