using CitySim.Bridge;
using CitySim.Npcs;

namespace CitySim.Gameplay;

/// <summary>Lets the companions follow the player and shoot at the same target.</summary>
[UpdateIn<FrameStartGroup>, After<PlayerTargetSystem>]
public sealed class PlayerMobTargetSystem : GameSystem
{
    /// <summary>Least distance in metres between a companion and the player.</summary>
    const float LeastDistance = 1;

    /// <summary>Greatest distance in metres between a companion and the player.</summary>
    const float MostDistance = 1.9f;

    /// <summary>Movement of the player in metres that companions ignore.</summary>
    const float Unnoticed = 0.2f;

    /// <summary>Angle in degrees between the places of two companions, as seen from the player.</summary>
    const float FixedAngle = 40;

    /// <summary>Greatest random deviation from <see cref="FixedAngle"/> in degrees.</summary>
    const float RandomAngle = 15;
    /// <summary>Seconds after which the random deviation changes.</summary>
    const double LockRandomTime = 2;

    Query player = null!, mob = null!, crosshairs = null!;

    protected override void OnCreate()
    {
        Require<Config<GeneralSettingData>>();
        Require(player = Query().All<PlayerTag, InputComponent, LocalTransform>());
        Require(mob = Query().All<PlayerMobNpcComponent, NpcTargetComponent, LocalTransform>());
        crosshairs = Query().All<CrossHairComponent, LocalTransform>();
    }

    protected override void OnUpdate()
    {
        var leader = World.Read<LocalTransform>(player.First).Position;
        var isShooting = World.Read<InputComponent>(player.First).ShootDirection != default;
        Vector3? aim = isShooting && crosshairs.First is { IsNone: false } crosshair
            ? World.Read<LocalTransform>(crosshair).Position + Vector3.UnitY : null;
        foreach (var rows in mob)
            foreach (var i in rows)
            {
                ref var target = ref rows.Write<NpcTargetComponent>()[i];
                target.ShootingTargetPosition = aim;
                Follow(ref rows.Write<PlayerMobNpcComponent>()[i], ref target, rows.Read<LocalTransform>()[i].Position, leader);
            }
    }

    void Follow(ref PlayerMobNpcComponent follower, ref NpcTargetComponent target, Vector3 place, Vector3 leader)
    {
        var way = (leader - place) with { Y = 0 };
        if (Vector3.Distance(follower.PreviousPlayerPosition, leader) <= Unnoticed && way.Length() <= MostDistance)
        {
            target.MovementTargetPosition = null;
            return;
        }
        var (distance, angle) = ((LeastDistance + MostDistance) / 2, follower.SideIndex * FixedAngle);
        if (Time.Now > follower.NextUnlockTime)
        {
            (follower.NextUnlockTime, follower.PreviousPlayerPosition) = (Time.Now + LockRandomTime, leader);
            distance = float.Lerp(LeastDistance, MostDistance, World.Random.NextSingle());
            angle += RandomAngle * (World.Random.NextSingle() * 2 - 1);
        }
        var side = way.Length() < 0.01f ? Vector3.UnitZ : Vector3.Normalize(way);
        target.MovementTargetPosition = leader
            - Vector3.Transform(side, Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle * Angles.ToRadians)) * distance;
        target.AchieveDistance = Unnoticed;
    }
}
