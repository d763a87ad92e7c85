using CitySim.Crowd;
using CitySim.Traffic;
using Engine.Entities;

namespace Veyra.Play.Missions;

/// <summary>
/// Component of a cut scene that keeps pedestrians and cars of the traffic out of the picture. At the end there are as many people as
/// before.
/// </summary>
public sealed class FilmStreets : Behaviour
{
    /// <summary>Radius in metres around the cut scene from which pedestrians and cars are removed at its start.</summary>
    public float Room;

    /// <summary>Number of pedestrians during the cut scene; below 0 for the usual number.</summary>
    public int People = -1;

    EntityWorld? world;
    PedestrianSpawnerConfig? usual;

    /// <summary>
    /// Removes pedestrians and cars. Call it when the cut scene is visible, so that the player doesn't see them disappear.
    /// </summary>
    public void Clear()
    {
        world = DefaultWorldUtils.DefaultWorld;
        if (world == null || world.CountOf<Config<PedestrianSpawnerConfig>>() == 0)
            return;
        if (People >= 0)
        {
            usual = world.Config<PedestrianSpawnerConfig>();
            world.SetConfig(usual with { MinPedestrianCount = People });
        }
        world.System<PedestrianSpawnerSystem>().SendAway(Transform.Position, Room);
        world.System<TrafficSpawnerSystem>().SendAway(Transform.Position, Room);
    }

    protected override void OnDestroy()
    {
        if (usual != null && world == DefaultWorldUtils.DefaultWorld)
            world!.SetConfig(usual);
    }
}
