using CitySim.Npcs;

namespace CitySim.Police;

/// Whoever drives on is shot at from the patrol cars beside him.
[UpdateIn<FrameEndGroup>, After<ChaserOfficerSystem>, Before<NpcShootingSystem>]
public sealed class ChaserShootingSystem : GameSystem
{
    /// Metres from which nobody shoots.
    internal const float Distance = 22;

    /// Seconds after the last shot for which he waits for another chance.
    const double StaysOut = 5;

    /// At the end of his gun when he leans out.
    static readonly Vector3 window = new(-1, 1, 0.9f);

    ChaserController chase = null!;

    protected override void OnCreate() => chase = World.System<ChaserController>();

    protected override void OnUpdate()
    {
        if (!chase.MayShoot)
            return;
        foreach (var car in chase.Cars)
            if (car is { IsManned: true, State: ChaseState.Follow } && car.DistanceToTarget < Distance
                && car.Car.Transform.ToWorld(window) is var muzzle)
            {
                car.LeansOutUntil = Time.Now + StaysOut;
                World.System<NpcShootingSystem>().Shoot(car.Weapon, muzzle, Vector3.Normalize(chase.AimFrom(muzzle) - muzzle));
            }
    }
}
