namespace Engine.Entities;

/// Records changes for a later moment, from the main thread and from jobs, and makes them in the order in which a single thread
/// would have recorded them. What it creates can be named at once, in this buffer only. Commands for somebody who has gone are skipped.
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

    /// Which part of which job this thread is in; 0 for none.
    internal static long Order { set => order = value; }

    public Entity Create() => Promise(Kind.Create, Entity.None);

    public Entity Instantiate(Entity original) => Promise(Kind.Instantiate, original);

    public void Destroy(Entity entity) => Record(Kind.Destroy, entity);

    /// Gives it the component, or the component another value.
    public void Add<T>(Entity entity, in T value = default) where T : struct, IComponent => Change(entity, CommandChange.Add, value);

    /// Another value, if it has the component by then.
    public void Set<T>(Entity entity, in T value) where T : struct, IComponent => Change(entity, CommandChange.Set, value);

    public void Remove<T>(Entity entity) where T : struct, IComponent => Change<T>(entity, CommandChange.Remove);

    public void Switch<T>(Entity entity, bool on) where T : struct, IEnableable
    {
        var list = ListOf<CommandSwitches<T>>();
        Record(Kind.Change, entity, list, on ? 1 : 0);
    }

    /// Adds to a list, if it has that by then.
    public void Append<T>(Entity entity, in T item) where T : struct
    {
        var list = ListOf<CommandItems<T>>();
        Record(Kind.Change, entity, list, list.Add(item));
    }

    /// Makes all changes, and is empty again.
    public void Playback()
    {
        foreach (var list in recorded)
        {
            sorted.AddRange(list);
            list.Clear();
        }
        // Commands of one order all come from one thread, in the order of their numbers.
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
