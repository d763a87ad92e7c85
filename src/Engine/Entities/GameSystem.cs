namespace Engine.Entities;

/// Behaviour of the entities that its queries find. Made with the world, unless marked Manual, and run in the group that it names.
public abstract class GameSystem
{
    readonly List<Query> required = [];
    bool isRunning;
    bool hasFailed;

    public EntityWorld World { get; private set; } = null!;

    public bool Enabled { get; set; } = true;

    internal uint LastRun { get; private set; }

    protected virtual void OnCreate() { }

    /// Before its first update, and before the first one after a time in which it was off or missed something that it requires.
    protected virtual void OnStartRunning() { }

    protected virtual void OnUpdate() { }

    protected virtual void OnStopRunning() { }

    /// With its world.
    protected virtual void OnDestroy() { }

    protected Query Query() => new(World, this);

    /// It only updates while each required query has a row.
    protected Query Require(Query query)
    {
        required.Add(query);
        return query;
    }

    protected void Require<T>() where T : struct, IComponent => Require(Query().Present<T>());

    protected void Parallel<TJob>(Query query, in TJob job) where TJob : struct, IJob => World.Parallel(query, job);

    /// Changes that are made when the frame comes to that point.
    protected CommandBuffer Commands<TPoint>() where TPoint : CommandPoint => World.System<TPoint>().Buffer;

    internal void Create(EntityWorld world)
    {
        World = world;
        OnCreate();
    }

    internal void Destroy()
    {
        Stop();
        OnDestroy();
    }

    internal void Update()
    {
        if (!Enabled || !HasRequired())
        {
            Stop();
            return;
        }
        World.BeginRun();
        try
        {
            if (!isRunning)
            {
                isRunning = true;
                OnStartRunning();
            }
            OnUpdate();
        }
        catch (Exception exception) when (!hasFailed)
        {
            hasFailed = true;
            Log.Exception(exception, $"{GetType().Name} (further faults there are not logged)");
        }
        catch (Exception) { }
        LastRun = World.EndRun();
    }

    internal void Stop()
    {
        if (!isRunning)
            return;
        isRunning = false;
        OnStopRunning();
    }

    bool HasRequired()
    {
        foreach (var query in required)
            if (query.IsEmpty)
                return false;
        return true;
    }
}
