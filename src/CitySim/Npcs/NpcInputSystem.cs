using CitySim.Crowd;
using CitySim.Damage;
using CitySim.Navigation;

namespace CitySim.Npcs;

/// <summary>
/// Turns the targets of controlled characters into movement along a way on the navigation mesh, and into a direction of aim.
/// </summary>
[UpdateIn<FrameEndGroup>, After<PedestrianMovementSystem>]
public sealed class NpcInputSystem : GameSystem
{
    /// <summary>Seconds between two searches for a way.</summary>
    const double Pause = 0.7;

    /// <summary>Position of the gun relative to the character's feet.</summary>
    internal static readonly Vector3 Hand = new(0.2f, 1.4f, 0.5f);

    Query npcs = null!;
    NavMeshObstacleLoader ground = null!;

    protected override void OnCreate()
    {
        ground = World.System<NavMeshObstacleLoader>();
        Require(npcs = Query()
            .All<NpcTargetComponent, InputComponent, NpcMovementComponent, LocalTransform>().All<AliveTag>().None<InCarComponent>());
    }

    protected override void OnUpdate()
    {
        foreach (var rows in npcs)
        {
            var targets = rows.Read<NpcTargetComponent>();
            var transforms = rows.Read<LocalTransform>();
            var inputs = rows.Write<InputComponent>();
            var movements = rows.Write<NpcMovementComponent>();
            foreach (var i in rows)
                inputs[i] = new InputComponent
                {
                    MovingInput = WayTo(targets[i], transforms[i].Position, ref movements[i]),
                    ShootDirection = targets[i].ShootingTargetPosition is { } aim
                        ? Vector3.Normalize(aim - transforms[i].Position - new Vector3(0, Hand.Y, 0)) : default,
                };
        }
    }

    /// <summary>
    /// Returns the direction to the target, or to the end of the way if nobody can walk on from there. Without a navigation mesh, it leads
    /// straight to the target.
    /// </summary>
    Vector2 WayTo(in NpcTargetComponent target, Vector3 place, ref NpcMovementComponent movement)
    {
        if (target.MovementTargetPosition is not { } goal || Flat(goal - place).Length() <= target.AchieveDistance)
            return default;
        ground.Load(place);
        if (ground.Ways != null && Time.Now > movement.SearchesAt)
        {
            movement.SearchesAt = Time.Now + Pause;
            movement.Way.Find(ground.Ways, place, goal);
        }
        movement.Way.Follow(place);
        // The target may have moved since the search.
        if (movement.Way is { Corner: null, End: { } end } && !ground.Ways!.Mesh.IsFree(place, goal))
            return Flat(end - place) is var rest && rest.Length() < 1 ? rest : Vector2.Normalize(rest);
        var way = Flat((movement.Way.Corner ?? goal) - place);
        return way.Length() < 0.01f ? default : Vector2.Normalize(way);
    }

    static Vector2 Flat(Vector3 way) => new(way.X, way.Z);
}
