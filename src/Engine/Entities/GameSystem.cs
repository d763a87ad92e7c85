namespace Engine.Entities;

/// <summary>
/// Base of systems, which work on the entities that their queries find. Created with the world unless marked <see cref="ManualAttribute"/>,
/// and run by the group in its <see cref="UpdateInAttribute{TGroup}"/>.
/// </summary>
public abstract class GameSystem
{
    readonly List<Query> required = [];
    bool isRunning;
    bool hasFailed;

    public EntityWorld World { get; private set; } = null!;

    public bool Enabled { get; set; } = true;

    internal uint LastRun { get; private set; }

    protected virtual void OnCreate() { }

    /// <summary>
    /// Called before the first update, and before the next update after the system was disabled or a required query was empty.
    /// </summary>
    protected virtual void OnStartRunning() { }

    protected virtual void OnUpdate() { }

    protected virtual void OnStopRunning() { }

    /// <summary>Called when the world is disposed.</summary>
    protected virtual void OnDestroy() { }

    protected Query Query() => new(World, this);

    /// <summary>Adds a condition: the system only updates while the query finds an entity.</summary>
    protected Query Require(Query query)
    {
        required.Add(query);
        return query;
    }

    protected void Require<T>() where T : struct, IComponent => Require(Query().Present<T>());

    protected void Parallel<TJob>(Query query, in TJob job) where TJob : struct, IJob => World.Parallel(query, job);

    /// <summary>Returns the buffer for changes that are applied at this point of the frame.</summary>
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
            Log.Exception(exception, $"{GetType().Name} (further errors there aren't logged)");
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
