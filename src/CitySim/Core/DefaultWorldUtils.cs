namespace CitySim.Core;

/// The world in which the city lives, while there is a city around the player.
public static class DefaultWorldUtils
{
    static EntityWorld? resting;

    public static EntityWorld? DefaultWorld { get; private set; }

    /// With all systems that come by themselves. The last one goes.
    public static EntityWorld CreateWorld()
    {
        DisposeWorld();
        return DefaultWorld = new EntityWorld(typeof(DefaultWorldUtils).Assembly);
    }

    /// Nobody finds it, until it is taken up again.
    public static void SetResting(bool isResting)
    {
        if (isResting)
            (resting, DefaultWorld) = (DefaultWorld ?? resting, null);
        else
            (resting, DefaultWorld) = (null, DefaultWorld ?? resting);
    }

    /// With everything that was made in it.
    public static void DisposeWorld()
    {
        SetResting(false);
        DefaultWorld?.Dispose();
        DefaultWorld = null;
    }
}
