namespace Engine.Entities;

/// <summary>
/// Records changes to entities, from the main thread and from jobs, and applies them later in a fixed order that doesn't depend on the
/// threads. Entities that it creates can be used at once in other commands of the same buffer. Commands for entities that no longer exist
/// are skipped.
/// </summary>
public sealed class CommandBuffer(EntityWorld world)
{
    readonly List<Command>[] recorded = [.. Enumerable.Range(0, JobWorkers.Count).Select(_ => new List<Command>())];
    readonly Dictionary<Type, ICommandValues>[] values =
        [.. Enumerable.Range(0, JobWorkers.Count).Select(_ => new Dictionary<Type, ICommandValues>())];
    readonly int[] promised = new int[JobWorkers.Count];
    readonly List<Command> sorted = [];
    readonly EntityMap made = new();

    [ThreadStatic] static long order;

    enum Kind { Create, Instantiate, Destroy, Change }

    /// <summary>
    /// Place in the order of commands for everything that this thread records in the current part of a job; 0 outside of jobs.
    /// </summary>
    internal static long Order { set => order = value; }

    public Entity Create() => Promise(Kind.Create, Entity.None);

    public Entity Instantiate(Entity original) => Promise(Kind.Instantiate, original);

    public void Destroy(Entity entity) => Record(Kind.Destroy, entity);

    /// <summary>Adds the component, or sets its value if the entity has it already.</summary>
    public void Add<T>(Entity entity, in T value = default) where T : struct, IComponent => Change(entity, CommandChange.Add, value);

    /// <summary>Sets the value of the component if the entity has it when the command is applied.</summary>
    public void Set<T>(Entity entity, in T value) where T : struct, IComponent => Change(entity, CommandChange.Set, value);

    public void Remove<T>(Entity entity) where T : struct, IComponent => Change<T>(entity, CommandChange.Remove);

    public void Switch<T>(Entity entity, bool on) where T : struct, IEnableable
    {
        var list = ListOf<CommandSwitches<T>>();
        Record(Kind.Change, entity, list, on ? 1 : 0);
    }

    /// <summary>Adds an item to a buffer if the entity has it when the command is applied.</summary>
    public void Append<T>(Entity entity, in T item) where T : struct
    {
        var list = ListOf<CommandItems<T>>();
        Record(Kind.Change, entity, list, list.Add(item));
    }

    /// <summary>Applies all recorded changes and clears the buffer.</summary>
    public void Playback()
    {
        foreach (var list in recorded)
        {
            sorted.AddRange(list);
            list.Clear();
        }
        // Commands with the same order were recorded by one thread, so their numbers give the sequence.
        sorted.Sort(static (a, b) => a.Order != b.Order ? a.Order.CompareTo(b.Order) : a.Number.CompareTo(b.Number));
        foreach (var command in sorted)
            Play(command);
        sorted.Clear();
        made.Clear();
        Array.Clear(promised);
        foreach (var types in values)
            foreach (var list in types.Values)
                list.Clear();
    }

    void Play(in Command command)
    {
        var entity = made[command.Entity];
        switch (command.Kind)
        {
            case Kind.Create:
                made[command.Promise] = world.Create();
                break;
            case Kind.Instantiate when world.Exists(entity):
                made[command.Promise] = world.Instantiate(entity);
                break;
            case Kind.Destroy:
                world.Destroy(entity);
                break;
            case Kind.Change when world.Exists(entity):
                command.Values!.Play(world, entity, command.Value, made);
                break;
        }
    }

    Entity Promise(Kind kind, Entity original)
    {
        var thread = JobWorkers.Current;
        var promise = new Entity(-++promised[thread], thread);
        Record(kind, original, promise: promise);
        return promise;
    }

    void Record(Kind kind, Entity entity, ICommandValues? list = null, int value = 0, Entity promise = default)
    {
        var commands = recorded[JobWorkers.Current];
        commands.Add(new Command(order != 0 ? order : world.NextOrder(), commands.Count, kind, entity, promise, list, value));
    }

    void Change<T>(Entity entity, CommandChange change, in T value = default) where T : struct, IComponent
    {
        var list = ListOf<CommandValues<T>>();
        Record(Kind.Change, entity, list, list.Add(change, value));
    }

    T ListOf<T>() where T : class, ICommandValues, new()
    {
        var lists = values[JobWorkers.Current];
        if (!lists.TryGetValue(typeof(T), out var list))
            lists[typeof(T)] = list = new T();
        return (T)list;
    }

    readonly record struct Command(long Order, int Number, Kind Kind, Entity Entity, Entity Promise, ICommandValues? Values, int Value);
}
