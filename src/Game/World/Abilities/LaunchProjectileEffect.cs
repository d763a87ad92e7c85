using Veyra.Protocol;

namespace Veyra.World.Abilities;

/// <summary>
/// Throws an object in the direction in which its caster looks. All clients show the flight; the caster's own client reports where it
/// lands.
/// </summary>
static class LaunchProjectileEffect
{
    internal const int EffectId = Config.ConfigConst.GameplayFlag.GAS_EFFECT_CUSTOM;

    /// <summary>Horizontal speed in metres per second.</summary>
    const float Speed = 100;

    /// <summary>Upward speed at the start, in metres per second.</summary>
    const float Lift = 1;

    /// <summary>Seconds after which the flight ends.</summary>
    const float LifeTime = 10;

    internal static void Execute(GASContextData context, NetEntity host)
    {
        if (NetEntityManager.Query(context.CasterEntity).Alive() is not { } caster)
            return;
        var ahead = caster.Transform.Forward with { Y = 0 };
        host.Transform.Position += ahead + Vector3.UnitY;
        var flight = new ParabolaMovement(ahead * Speed + Vector3.UnitY * Lift, LifeTime);
        flight.AddCompletedCallback(() =>
        {
            if (caster == PlayerManager.Controller && host.Alive() != null)
                NetCmd.ExecuteEffect(new ExecuteEffectReq
                {
                    UniqueId = context.SelfId,
                    Target = new GASTargetProto
                    {
                        TargetType = GASTargetType.Position, Entity = context.CasterEntity, Position = host.Transform.Position.ToNetVec3(),
                    },
                }).Forget();
        });
        host.AddComp<ProjectileComp>()?.AddMovement(flight);
        Fly(host).Forget();
    }

    /// <summary>Moves the object each frame, because objects without a moving component aren't updated otherwise.</summary>
    static async Task Fly(NetEntity host)
    {
        while (host.Alive() != null && host.HasComp<ProjectileComp>())
        {
            host.Tick(Time.Delta);
            await Frame.Next();
        }
    }
}
