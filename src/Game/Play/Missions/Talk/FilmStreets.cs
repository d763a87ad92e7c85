using CitySim.Crowd;
using Engine.Entities;

namespace Veyra.Play.Missions;

/// On a film: passers-by don't get into the picture. Whatever ends the film, the streets are as full as before.
public sealed class FilmStreets : Behaviour
{
    /// Metres around it in which nobody walks when it begins.
    public float Room;

    /// How many there are meanwhile; as many as usual when it is below 0.
    public int People = -1;

    EntityWorld? world;
    PedestrianSpawnerConfig? usual;

    /// Once the film is seen: before, they would vanish before his eyes.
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
    }

    protected override void OnDestroy()
    {
        if (usual != null && world == DefaultWorldUtils.DefaultWorld)
            world!.SetConfig(usual);
    }
}
