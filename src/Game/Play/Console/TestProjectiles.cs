using Engine.Drawing;

namespace Veyra.Play.Console;

/// <summary>Launches a box along one of the projectile movements, so that designers see what their settings do.</summary>
static class TestProjectiles
{
    /// <summary>Speed of the box in metres per second.</summary>
    const float Speed = 12;

    /// <summary>Distance in metres after which a straight flight ends.</summary>
    const float Range = 30;

    /// <summary>Seconds after which a parabola, a bounce or an eased flight ends.</summary>
    const float Long = 4;

    /// <summary>Names of the movements that designers define in files in Config/Combat.</summary>
    static readonly string[] traces = ["Homing", "Spiral", "Bezier", "BezierSpiral"];

    /// <summary>Returns false if there is no movement of this name.</summary>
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

    /// <summary>Launches a box that rises, then moves along with the player, and at last flies ahead and bounces off the ground.</summary>
    internal static async Task LaunchInTurn()
    {
        if (PlayerManager.Controller.Alive() is not { } player)
            return;
        var ahead = player.Transform.Forward;
        if (await LocalEntityManager.SpawnProjectile(new ProjectileData(), player.Transform.Position + ahead * 5 + Vector3.UnitY, player)
            is not { } box)
            return;
        var number = box.LocalId;
        var flight = box.AddComp<ProjectileComp>()!;
        await Follow(new SlowDownToTarget(Vector3.UnitY * 2, 3));
        await Follow(new KeepRelativeStillWithTarget(player.Transform, 3));
        await Follow(new BounceLinearMovementInTime(Vector3.Normalize(ahead with { Y = 0 }), Speed, Long));
        LocalEntityManager.Unregister(number);

        async Task Follow(IProjectileMovementStrategy movement)
        {
            var isOver = false;
            movement.AddCompletedCallback(() => isOver = true);
            flight.AddMovement(movement);
            while (!isOver && box.Alive() != null)
                await Frame.Next();
        }
    }

    static async Task Fly(PlayerController player, Vector3 ahead, IProjectileMovementStrategy? movement, string trace, Vector3 target)
    {
        if (movement == null && await LoaderManager.LoadAssetAsync<ThrowableTraceConfig>(trace) is { } config)
            movement = new TraceMovement(config, ahead + Vector3.UnitY / 2, () => target);
        if (movement == null)
            return;
        var start = player.Transform.Position + ahead + Vector3.UnitY * 1.5f;
        if (await LocalEntityManager.SpawnProjectile(new ProjectileData(), start, player) is not { } box)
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
