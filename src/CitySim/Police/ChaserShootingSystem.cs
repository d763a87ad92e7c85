using CitySim.Npcs;

namespace CitySim.Police;

/// <summary>Lets officers shoot from patrol cars that drive near a moving player.</summary>
[UpdateIn<FrameEndGroup>, After<ChaserOfficerSystem>, Before<NpcShootingSystem>]
public sealed class ChaserShootingSystem : GameSystem
{
    /// <summary>Distance in metres up to which officers shoot.</summary>
    internal const float Distance = 22;

    /// <summary>Seconds for which an officer leans out of the window after the last shot.</summary>
    const double StaysOut = 5;

    /// <summary>Position of the muzzle when the officer leans out, relative to the car.</summary>
    static readonly Vector3 window = new(-1, 1.2f, 0.95f);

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
