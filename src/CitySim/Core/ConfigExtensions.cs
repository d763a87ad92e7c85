namespace CitySim.Core;

/// <summary>Reads and writes the settings records of a world.</summary>
public static class ConfigExtensions
{
    /// <summary>Returns the settings of this type. Throws if there are none.</summary>
    public static T Config<T>(this EntityWorld world) where T : class => world.Single<Config<T>>().Value;

    /// <summary>Sets the settings of this type and replaces existing ones.</summary>
    public static void SetConfig<T>(this EntityWorld world, T value) where T : class =>
        world.Add(world.CountOf<Config<T>>() == 0 ? world.Create() : world.EntityOf<Config<T>>(), new Config<T>(value));

    /// <summary>Sets the settings of this type only if there are none yet.</summary>
    public static void AddConfig<T>(this EntityWorld world, T value) where T : class
    {
        if (world.CountOf<Config<T>>() == 0)
            world.SetConfig(value);
    }
}
