using System.Reflection;

namespace Engine.Entities;

/// The world's systems, at most one of a type.
public partial class EntityWorld : IDisposable
{
    readonly Dictionary<Type, GameSystem> systems = [];

    /// Makes all systems of these programs that aren't marked Manual. Groups come into being when somebody runs in them.
    public EntityWorld(params ReadOnlySpan<Assembly> programs)
    {
        archetypes.Add(empty = new Archetype([], []));
        foreach (var program in programs)
            foreach (var type in program.GetTypes().OrderBy(type => type.FullName, StringComparer.Ordinal))
                if (type.IsSubclassOf(typeof(GameSystem)) && !type.IsAbstract && !type.IsDefined(typeof(ManualAttribute)))
                    System(type);
    }

    /// One seeded source of chance for the whole world, so that a run can be repeated. Main thread only.
    public Random Random { get; set; } = new(1);

    /// Made now if there is none yet.
    public T System<T>() where T : GameSystem => (T)System(typeof(T));

    /// Makes a manual system, which runs in the group named here. A second call gives the first one, and says so in the log.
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

    /// Runs a group that belongs to no other one. Others run in theirs.
    public void Update<TGroup>() where TGroup : SystemGroup => System<TGroup>().Update();

    /// Everything in it goes, and it can't be used again.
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

    /// What is written from now on counts as later than this run.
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
