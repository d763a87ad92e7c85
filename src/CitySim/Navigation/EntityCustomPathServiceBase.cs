namespace CitySim.Navigation;

/// <summary>Sends cars or people to a place by the shortest way and reports their progress. Main thread only.</summary>
public abstract class EntityCustomPathServiceBase : GameSystem
{
    /// <summary>Frames without searches after a frame in which not all requests could be handled.</summary>
    const int Pause = 2;

    readonly Queue<Entity> waiting = [];
    readonly List<Entity> agents = [];
    readonly List<(Entity Agent, PathStatus Status)> news = [];
    Query candidates = null!;
    int paused;

    /// <summary>
    /// Raised at the start of the frame after a status has changed. An entity with the status <c>AgentNotExist</c> has been removed.
    /// </summary>
    public event Action<Entity, PathStatus>? OnStatusUpdated;

    /// <summary>
    /// Sends an agent to a target, which replaces an earlier one. Returns false if the agent can't be sent anywhere at the moment.
    /// </summary>
    public bool SetFollowPath(Entity agent, int target)
    {
        if (!CanFollow(agent))
            return false;
        if (GetStatus(agent) == PathStatus.Complete)
            ChangeIdleState(agent, false);
        World.Add(agent, new PathAgentComponent { Target = target });
        if (!agents.Contains(agent))
            agents.Add(agent);
        RecalculateTarget(agent);
        return true;
    }

    /// <summary>Ends the order, so that the agent continues freely. Returns false if there was none.</summary>
    public bool RemoveFollowPath(Entity agent)
    {
        if (!agents.Remove(agent) || !World.Exists(agent))
            return false;
        World.Remove<PathAgentComponent>(agent);
        Release(agent);
        return true;
    }

    /// <summary>Searches for a new way from the agent's current place. Has no effect if the agent has already arrived.</summary>
    public void RecalculateTarget(Entity agent)
    {
        if (GetStatus(agent) is PathStatus.AgentNotExist or PathStatus.Complete)
            return;
        World.Write<PathAgentComponent>(agent).Status = PathStatus.WaitingForPath;
        waiting.Enqueue(agent);
    }

    public void RecalculateAllTargets()
    {
        foreach (var agent in agents)
            RecalculateTarget(agent);
    }

    public PathStatus GetStatus(Entity agent) =>
        World.TryRead<PathAgentComponent>(agent, out var known) ? known.Status : PathStatus.AgentNotExist;

    public bool IsFollowingPath(Entity agent) => GetStatus(agent) is PathStatus.Found or PathStatus.OnTheWay && !IsIdle(agent);

    /// <summary>Returns the nearest agent within this distance in metres that can be sent, or <c>Entity.None</c>.</summary>
    public Entity Nearest(Vector3 place, float distance)
    {
        var (found, least) = (Entity.None, distance * distance);
        foreach (var rows in candidates)
            foreach (var i in rows)
                if (Vector3.DistanceSquared(rows.Read<LocalTransform>()[i].Position, place) is var away
                    && away <= least && CanFollow(rows.Entities[i]))
                    (found, least) = (rows.Entities[i], away);
        return found;
    }

    /// <summary>Lets a waiting agent go on.</summary>
    public void StartPath(Entity agent)
    {
        ChangeIdleState(agent, false);
        if (GetStatus(agent) == PathStatus.Found)
            World.Write<PathAgentComponent>(agent).Status = PathStatus.OnTheWay;
    }

    /// <summary>Lets the agent stand still or go on, with or without an order.</summary>
    public abstract void ChangeIdleState(Entity agent, bool isIdle);

    /// <summary>Fills the list with the points of the agent's way, from its current place to the target.</summary>
    public abstract void GetPathPoints(Entity agent, List<Vector3> points);

    protected abstract bool IsIdle(Entity agent);

    protected abstract bool CanFollow(Entity agent);

    /// <summary>Finds the way and starts the agent on it. Returns <c>WaitingForPath</c> if the agent can't be directed yet.</summary>
    protected abstract PathStatus Find(Entity agent, int target);

    protected abstract bool HasArrived(Entity agent);

    protected abstract void Release(Entity agent);

    protected abstract Query FindCandidates();

    protected override void OnCreate()
    {
        World.AddConfig(new PathAgentConfig());
        candidates = FindCandidates();
    }

    protected override void OnUpdate()
    {
        Tell();
        if (paused > 0)
        {
            paused--;
            return;
        }
        for (var left = Math.Min(waiting.Count, Math.Max(World.Config<PathAgentConfig>().AgentCount, 1)); left > 0; left--)
            Answer(waiting.Dequeue());
        if (waiting.Count > 0)
            paused = Pause;
    }

    void Tell()
    {
        foreach (var agent in agents)
        {
            if (!World.Exists(agent))
            {
                news.Add((agent, PathStatus.AgentNotExist));
                continue;
            }
            ref var known = ref World.Write<PathAgentComponent>(agent);
            if (known.Status is PathStatus.Found or PathStatus.OnTheWay && !known.IsNew && HasArrived(agent))
                known.Status = PathStatus.Complete;
            if (known.IsNew)
                news.Add((agent, known.Status));
            known.IsNew = false;
        }
        // Listeners may send other agents, so the list of agents must not be enumerated here.
        foreach (var (agent, status) in news)
        {
            if (status == PathStatus.AgentNotExist)
                agents.Remove(agent);
            OnStatusUpdated?.Invoke(agent, status);
        }
        news.Clear();
    }

    /// <summary>
    /// Searches the way for one request. An agent that was sent twice has two requests, of which the second does nothing.
    /// </summary>
    void Answer(Entity agent)
    {
        if (GetStatus(agent) != PathStatus.WaitingForPath)
            return;
        var answer = Find(agent, World.Read<PathAgentComponent>(agent).Target);
        World.Write<PathAgentComponent>(agent).Status = answer;
        if (answer == PathStatus.WaitingForPath)
            waiting.Enqueue(agent);
    }
}
