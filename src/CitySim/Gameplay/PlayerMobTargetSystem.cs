using CitySim.Bridge;
using CitySim.Npcs;

namespace CitySim.Gameplay;

/// Lets the player's band follow him and shoot at what he shoots at.
[UpdateIn<FrameStartGroup>, After<PlayerTargetSystem>]
public sealed class PlayerMobTargetSystem : GameSystem
{
    /// Metres from the player at which each takes a place, and by which he may move before they follow.
    const float LeastDistance = 1, MostDistance = 1.9f, Unnoticed = 0.2f;

    /// Degrees between two of them, and by which each varies his place, every so many seconds.
    const float FixedAngle = 40, RandomAngle = 15;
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
