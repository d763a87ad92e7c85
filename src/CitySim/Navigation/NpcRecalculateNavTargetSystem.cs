/*
 * Steers walking people near the cull point along corners of the navigation mesh when a standing
 * car is in their way. Each update first collects the standing cars, then hands the people in
 * range to Lead, which follows the way already found, looks ahead at intervals and plans a search
 * if a car blocks the line. The search waits because the mesh must first have the cars cut out:
 * Lead requests this from NavMeshObstacleLoader, which runs last in the same group and so sees the
 * requests of the same frame.
 */
using CitySim.Crowd;
using CitySim.Damage;
using CitySim.Traffic;

namespace CitySim.Navigation;

/// <summary>
/// Leads pedestrians round standing cars: a person who sees one ahead searches for a way on the navigation mesh. Active only with <see
/// cref="ObstacleAvoidanceType.CalcNavPath"/>.
/// </summary>
[UpdateIn<FrameEndGroup>, Before<PedestrianMovementSystem>]
public sealed class NpcRecalculateNavTargetSystem : GameSystem
{
    readonly List<GroundBox> standing = [];
    NavMeshObstacleLoader ground = null!;
    Query people = null!, traffic = null!;

    protected override void OnCreate()
    {
        World.AddConfig(new NavAgentConfig());
        ground = World.System<NavMeshObstacleLoader>();
        Require<CullPointTag>();
        Require<Config<PedestrianSettingsConfig>>();
        Require(people = Query().All<NavAgentComponent, StateComponent, LocalTransform, AliveTag>());
        traffic = Query().All<TrafficTag, LocalTransform, SpeedComponent, BoundsComponent>();
    }

    protected override void OnUpdate()
    {
        var settings = World.Config<PedestrianSettingsConfig>();
        // Lead relies on this check when it passes the mesh to a search.
        if (settings.ObstacleAvoidanceType != ObstacleAvoidanceType.CalcNavPath || ground.Ways == null)
            return;
        var config = World.Config<NavAgentConfig>();
        var center = World.CullPoint;
        // A person at the edge of the range must still see cars ahead: by default 40 + 10 = 50
        // metres.
        FindStanding(center, config.Near + config.MaxDistanceToObstacle);
        foreach (var rows in people)
        {
            var transforms = rows.Read<LocalTransform>();
            var states = rows.Read<StateComponent>();
            foreach (var i in rows)
                if (states[i].IsWalking && states[i].ActionState != ActionState.Entering
                    && Vector3.DistanceSquared(transforms[i].Position, center) < config.Near * config.Near)
                    Lead(ref rows.Write<NavAgentComponent>()[i], ref rows.Write<PedestrianMovementSettings>()[i],
                        ref rows.Write<DestinationComponent>()[i], transforms[i].Position, config, settings.ColliderRadius);
                else
                    rows.Write<PedestrianMovementSettings>()[i].SteeringTarget = null;
        }
    }

    void FindStanding(Vector3 center, float distance)
    {
        standing.Clear();
        // The limit applies to the squared speed, so 0.1 means about 0.32 metres per second, close
        // to the 0.3 for traffic below.
        foreach (var marker in CarMarker.Running)
            if (marker.Velocity.LengthSquared() < 0.1f && Vector3.DistanceSquared(marker.Transform.Position, center) < distance * distance)
                standing.Add(new GroundBox(marker));
        foreach (var rows in traffic)
            foreach (var i in rows)
                if (rows.Read<SpeedComponent>()[i].Value < 0.3f && rows.Read<LocalTransform>()[i] is var place
                    && Vector3.DistanceSquared(place.Position, center) < distance * distance)
                    standing.Add(new GroundBox(place, rows.Read<BoundsComponent>()[i]));
    }

    void Lead(ref NavAgentComponent agent, ref PedestrianMovementSettings movement, ref DestinationComponent destination, Vector3 place,
        NavAgentConfig config, float radius)
    {
        // A way leads to one destination only, so its corners are useless once that changes.
        if (agent.PathEndPosition != destination.Value)
        {
            agent.Way.Forget();
            agent.PathEndPosition = destination.Value;
        }
        // Progress is measured separately for each corner and for the end of the way.
        if (agent.Way.Follow(place))
            destination.Nearest = 0;
        movement.SteeringTarget = agent.Way.Corner;
        if (Time.Now >= agent.LooksAt)
        {
            agent.LooksAt = Time.Now + config.RecalcFrequency;
            // A planned search keeps its time, or repeated looks could postpone it again and
            // again. The delay gives the loader, which looks once per LoadFrequency, time to block
            // the cars.
            if (agent.SearchesAt == 0 && SeesObstacle(place, movement.SteeringTarget ?? destination.Value, config, radius))
                agent.SearchesAt = Time.Now + World.Config<TrafficNavMeshLoaderConfig>().LoadFrequency;
        }
        if (agent.SearchesAt > 0 && Time.Now > agent.SearchesAt)
        {
            agent.SearchesAt = 0;
            agent.Way.Find(ground.Ways!, place, destination.Value);
        }
        // The request is repeated while the person walks the way, because the loader frees areas
        // that nobody nearby asks for.
        if (agent.SearchesAt > 0 || agent.Way.IsSearching || agent.Way.Corner != null)
            ground.Load(place);
    }

    bool SeesObstacle(Vector3 place, Vector3 goal, NavAgentConfig config, float radius)
    {
        // Distance is measured level and height separately: by default, a car 9 metres away and 3
        // metres higher passes both limits of 10, and IsOnWay decides.
        foreach (var car in standing)
            if (Vector3.DistanceSquared(car.Place.Position with { Y = place.Y },
                place) < config.MaxDistanceToObstacle * config.MaxDistanceToObstacle
                && MathF.Abs(car.Place.Position.Y - place.Y) < config.MaxHeightDiff && car.IsOnWay(place, goal, radius))
                return true;
        return false;
    }
}
