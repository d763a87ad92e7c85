namespace CitySim.Core;

/// Settings in a world.
public static class ConfigExtensions
{
    /// Throws when nobody has set them.
    public static T Config<T>(this EntityWorld world) where T : class => world.Single<Config<T>>().Value;

    /// Takes the place of what was there.
    public static void SetConfig<T>(this EntityWorld world, T value) where T : class =>
        world.Add(world.CountOf<Config<T>>() == 0 ? world.Create() : world.EntityOf<Config<T>>(), new Config<T>(value));

    /// Only when nobody has set any.
    public static void AddConfig<T>(this EntityWorld world, T value) where T : class
    {
        if (world.CountOf<Config<T>>() == 0)
            world.SetConfig(value);
    }
}
