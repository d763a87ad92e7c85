namespace CitySim.Core;

/// The world in which the city lives, while there is a city.
public static class DefaultWorldUtils
{
    public static EntityWorld? DefaultWorld { get; private set; }

    /// With all systems that come by themselves. The last one goes.
    public static EntityWorld CreateWorld()
    {
        DisposeWorld();
        return DefaultWorld = new EntityWorld(typeof(DefaultWorldUtils).Assembly);
    }

    /// With everything that was made in it.
    public static void DisposeWorld()
    {
        DefaultWorld?.Dispose();
        DefaultWorld = null;
    }
}
