namespace CitySim.Navigation;

/// Sends somebody where the game wants him, by the shortest way, and tells how he gets on. Main thread only.
public abstract class EntityCustomPathServiceBase : GameSystem
{
    /// Frames without a search after one that was full.
    const int Pause = 2;

    readonly Queue<Entity> waiting = [];
    readonly List<Entity> agents = [];
    readonly List<(Entity Agent, PathStatus Status)> news = [];
    Query candidates = null!;
    int paused;

    /// Heard at the start of the frame after the change. Who is gone doesn't exist any more.
    public event Action<Entity, PathStatus>? OnStatusUpdated;

    public IReadOnlyList<Entity> Agents => agents;

    /// False for whoever can't be sent anywhere now. In place of where he was sent before.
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

    /// He goes on as others do. False when he wasn't sent anywhere.
    public bool RemoveFollowPath(Entity agent)
    {
        if (!agents.Remove(agent) || !World.Exists(agent))
            return false;
        World.Remove<PathAgentComponent>(agent);
        Release(agent);
        return true;
    }

    /// Looks for another way from where he is now. Who is there already stays there.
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

    /// None when there is nobody so near who could be sent.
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

    /// Ends a halt.
    public void StartPath(Entity agent)
    {
        ChangeIdleState(agent, false);
        if (GetStatus(agent) == PathStatus.Found)
            World.Write<PathAgentComponent>(agent).Status = PathStatus.OnTheWay;
    }

    /// He stands where he is, sent or not, or goes on.
    public abstract void ChangeIdleState(Entity agent, bool isIdle);

    /// From where he is to where he goes.
    public abstract void GetPathPoints(Entity agent, List<Vector3> points);

    protected abstract bool IsIdle(Entity agent);

    protected abstract bool CanFollow(Entity agent);

    /// Sets him on his way. As long as he can't be told, he goes on waiting.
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
        // Whoever hears it may send others.
        foreach (var (agent, status) in news)
        {
            if (status == PathStatus.AgentNotExist)
                agents.Remove(agent);
            OnStatusUpdated?.Invoke(agent, status);
        }
        news.Clear();
    }

    /// Who was sent twice is answered once.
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
