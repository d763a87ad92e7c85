using CitySim.Traffic;
using Engine.Drawing;

namespace CitySim.Navigation;

/// <summary>
/// Debugging tool that selects single cars or people and sends them somewhere. It draws a frame around each of them in the colour of its
/// status, and the way of the selected one. Call <see cref="Update"/> once per frame.
/// </summary>
public sealed class PathSelector : IDisposable
{
    static readonly Color32 selected = new(0, 255, 0), yellow = new(255, 235, 4),
        red = new(255, 0, 0), magenta = new(255, 0, 255), blue = new(0, 0, 255);

    /// <summary>Distance in metres between an agent and its frame.</summary>
    const float Margin = 0.2f;

    /// <summary>Height in metres of the frame above the ground.</summary>
    const float FrameHeight = 0.2f;

    /// <summary>Height in metres of the line above the ground.</summary>
    const float LineHeight = 1;

    readonly EntityWorld world;
    readonly EntityCustomPathServiceBase service;
    readonly SelectorSettings settings;
    readonly Dictionary<Entity, Color32> frames = [];
    readonly List<Vector3> points = [];

    public PathSelector(EntityWorld world, EntityCustomPathServiceBase service, SelectorSettings settings)
    {
        (this.world, this.service, this.settings) = (world, service, settings);
        service.OnStatusUpdated += ProcessStatusChanged;
    }

    public Entity SelectedEntity { get; private set; }

    /// <summary>All agents that have a frame, with its colour.</summary>
    public IReadOnlyDictionary<Entity, Color32> Frames => frames;

    public void Dispose()
    {
        Unselect();
        service.OnStatusUpdated -= ProcessStatusChanged;
    }

    /// <summary>Selects the agent nearest to the point where the ray meets the ground. Does nothing if it points upwards.</summary>
    public void TryToSelect(Vector3 from, Vector3 direction)
    {
        if (direction.Y < 0 && from.Y > 0)
            TryToSelect(from - direction * (from.Y / direction.Y));
    }

    public void TryToSelect(Vector3 place)
    {
        if (service.Nearest(place, settings.EntitySelectionRadius) is { IsNone: false } agent)
            Select(agent);
    }

    /// <summary>Selects an agent, or unselects it if it is already selected.</summary>
    public void Select(Entity agent)
    {
        var before = SelectedEntity;
        Unselect();
        if (agent == before || !world.Exists(agent))
            return;
        SelectedEntity = agent;
        frames[agent] = selected;
        if (settings.IdleOnSelect)
            service.ChangeIdleState(agent, true);
    }

    public void Unselect()
    {
        var agent = SelectedEntity;
        SelectedEntity = Entity.None;
        if (agent.IsNone)
            return;
        var status = service.GetStatus(agent);
        if (!world.Exists(agent) || status == PathStatus.AgentNotExist
            || settings.ContinueRandomOnUnselect && status is PathStatus.TargetNotExist or PathStatus.NotFound or PathStatus.Complete)
        {
            Remove(agent);
            return;
        }
        service.ChangeIdleState(agent, false);
        frames[agent] = ColorOf(status);
    }

    /// <summary>Sends the selected agent to this target.</summary>
    public void SetTarget(int target)
    {
        if (!SelectedEntity.IsNone)
            service.SetFollowPath(SelectedEntity, target);
    }

    public void Update()
    {
        if (!SelectedEntity.IsNone && !world.Exists(SelectedEntity))
            Unselect();
        foreach (var (agent, color) in frames)
            if (world.TryRead<LocalTransform>(agent, out var place))
                Draw(agent, place, color);
        if (SelectedEntity.IsNone || !settings.ShowPathPreview)
            return;
        service.GetPathPoints(SelectedEntity, points);
        for (var i = 1; i < points.Count; i++)
            DebugLines.Draw(points[i - 1] + new Vector3(0, LineHeight, 0), points[i] + new Vector3(0, LineHeight, 0), selected);
    }

    void Draw(Entity agent, in LocalTransform place, Color32 color)
    {
        var half = (world.TryRead<BoundsComponent>(agent, out var bounds) ? bounds.Extents : new Vector3(0.3f)) + new Vector3(Margin);
        var (origin, rotation) = (place.Position + new Vector3(0, FrameHeight, 0), place.Rotation);
        for (var i = 0; i < 4; i++)
            DebugLines.Draw(Corner(i), Corner(i + 1), color);

        Vector3 Corner(int number) => origin + Vector3.Transform(bounds.Center with { Y = 0 }
            + new Vector3((number & 3) is 0 or 3 ? -half.X : half.X, 0, (number & 3) < 2 ? half.Z : -half.Z), rotation);
    }

    void ProcessStatusChanged(Entity agent, PathStatus status)
    {
        if (status is PathStatus.AgentNotExist or PathStatus.TargetNotExist)
        {
            if (agent == SelectedEntity)
                SelectedEntity = Entity.None;
            Remove(agent);
            return;
        }
        if (status == PathStatus.Found && settings.AutoStartOnFound)
            service.StartPath(agent);
        else if (status == PathStatus.Complete && settings.PathCompleteAction == PathCompleteActionType.ContinueRandom)
        {
            if (agent == SelectedEntity)
                SelectedEntity = Entity.None;
            Remove(agent);
            return;
        }
        else if (status == PathStatus.NotFound || status == PathStatus.Complete
            && settings.PathCompleteAction == PathCompleteActionType.WaitForNew)
            service.ChangeIdleState(agent, true);
        // Only agents that were selected here have a coloured frame, not those that the game itself has sent.
        if (frames.ContainsKey(agent))
            frames[agent] = agent == SelectedEntity && status != PathStatus.NotFound ? selected : ColorOf(status);
    }

    void Remove(Entity agent)
    {
        if (world.Exists(agent))
        {
            service.ChangeIdleState(agent, false);
            service.RemoveFollowPath(agent);
        }
        frames.Remove(agent);
    }

    static Color32 ColorOf(PathStatus status) => status switch
    {
        PathStatus.WaitingForPath or PathStatus.Complete => yellow,
        PathStatus.NotFound => red,
        PathStatus.Found => magenta,
        PathStatus.OnTheWay => blue,
        _ => default,
    };
}
