using System.Reflection;

namespace Engine.Entities;

/// <summary>The systems of a world, at most one of each type.</summary>
public partial class EntityWorld : IDisposable
{
    readonly Dictionary<Type, GameSystem> systems = [];

    /// <summary>
    /// Creates a world with all systems of these assemblies, except those marked <see cref="ManualAttribute"/>. Groups are created when a
    /// system that runs in them is.
    /// </summary>
    public EntityWorld(params ReadOnlySpan<Assembly> programs)
    {
        archetypes.Add(empty = new Archetype([], []));
        foreach (var program in programs)
            foreach (var type in program.GetTypes().OrderBy(type => type.FullName, StringComparer.Ordinal))
                if (type.IsSubclassOf(typeof(GameSystem)) && !type.IsAbstract && !type.IsDefined(typeof(ManualAttribute)))
                    System(type);
    }

    /// <summary>Random numbers for the whole world. The seed is fixed, so that a run can be repeated. Main thread only.</summary>
    public Random Random { get; set; } = new(1);

    /// <summary>Returns the system of this type, and creates it if necessary.</summary>
    public T System<T>() where T : GameSystem => (T)System(typeof(T));

    /// <summary>
    /// Creates a manual system that runs in the given group. If it exists already, it is returned and a message is logged.
    /// </summary>
    public TSystem AddSystem<TSystem, TGroup>(bool ignoreDuplicate = false) where TSystem : GameSystem where TGroup : SystemGroup
    {
        if (systems.TryGetValue(typeof(TSystem), out var known))
        {
            if (!ignoreDuplicate)
                Log.Info($"System {typeof(TSystem).Name} exists already.");
            return (TSystem)known;
        }
        return (TSystem)Make(typeof(TSystem), typeof(TGroup));
    }

    /// <summary>Runs a group that isn't part of another one. Other groups are run by their parent.</summary>
    public void Update<TGroup>() where TGroup : SystemGroup => System<TGroup>().Update();

    /// <summary>Destroys all systems and entities. The world can't be used afterwards.</summary>
    public void Dispose()
    {
        foreach (var system in systems.Values.Reverse())
            system.Destroy();
        systems.Clear();
        archetypes.Clear();
        Array.Clear(slots);
        freeSlots.Clear();
        slotCount = 1;
    }

    internal void BeginRun() => Version++;

    /// <summary>Ends the run of a system. Later changes get a higher version, so that the system sees them in its next run.</summary>
    internal uint EndRun() => Version++;

    GameSystem System(Type type) => systems.TryGetValue(type, out var system) ? system
        : Make(type, type.GetCustomAttributes().OfType<IPlacement>().FirstOrDefault()?.Group);

    GameSystem Make(Type type, Type? group)
    {
        var system = systems[type] = (GameSystem)Activator.CreateInstance(type, true)!;
        if (group != null)
            ((SystemGroup)System(group)).Add(system);
        system.Create(this);
        return system;
    }
}
