using Engine.Drawing;

namespace Veyra.Play.Console;

/// <summary>Launches a box on a chosen kind of flight path, so that designers see the effect of their settings.</summary>
static class TestProjectiles
{
    /// <summary>Metres per second.</summary>
    const float Speed = 12;

    /// <summary>Metres that the straight path covers.</summary>
    const float Range = 30;

    /// <summary>Seconds that a flight lasts.</summary>
    const float Long = 4;

    /// <summary>Names of the paths that designers configure; each has a file in Config/Combat.</summary>
    static readonly string[] traces = ["Homing", "Spiral", "Bezier", "BezierSpiral"];

    /// <summary>Launches the box towards the target. Returns false if the name of the path is unknown.</summary>
    internal static bool Launch(string? way, Vector3 target)
    {
        if (PlayerManager.Controller is not { } player || Camera.Main is not { } eye)
            return false;
        var ahead = eye.Transform.Forward;
        IProjectileMovementStrategy? movement = way switch
        {
            "parabola" => new ParabolaMovement(ahead * Speed + Vector3.UnitY * Speed / 2, Long),
            "straight" => new LinearMovementInDistance(ahead, Speed, Range),
            "bounce" => new BounceLinearMovementInTime(ahead, Speed, Long),
            "eased" => new SlowDownToTarget(ahead * Speed, Long),
            "follow" => new KeepRelativeStillWithTarget(player.Transform, Long * 2),
            _ => null,
        };
        if (movement == null && !traces.Contains(way))
            return false;
        Fly(player, ahead, movement, $"Config/Combat/{way}.asset", target).Forget();
        return true;
    }

    static async Task Fly(PlayerController player, Vector3 ahead, IProjectileMovementStrategy? movement, string trace, Vector3 target)
    {
        if (movement == null && await LoaderManager.LoadAssetAsync<ThrowableTraceConfig>(trace) is { } config)
            movement = new TraceMovement(config, ahead + Vector3.UnitY / 2, () => target);
        var start = player.Transform.Position + ahead + Vector3.UnitY * 1.5f;
        if (movement == null || await LocalEntityManager.SpawnProjectile(new ProjectileData(), start, player) is not { } box)
            return;
        var number = box.LocalId;
        movement.AddCompletedCallback(() => LocalEntityManager.Unregister(number));
        var flight = box.AddComp<ProjectileComp>()!;
        flight.AddMovement(movement);
        if (movement is LinearMovementInDistance)
            flight.AddCollision(new DestroyAfter1Collision(static place =>
                EffectManager.PlayWithAutoFree("Effects/Dust.prefab", position: place).Forget()));
    }
}
