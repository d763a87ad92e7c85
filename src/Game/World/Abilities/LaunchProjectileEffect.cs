using Veyra.Protocol;

namespace Veyra.World.Abilities;

/// Something flies off the way somebody looks. Everybody sees it fly, and his own game says where it has come down.
static class LaunchProjectileEffect
{
    internal const int EffectId = Config.ConfigConst.GameplayFlag.GAS_EFFECT_CUSTOM;

    /// Metres a second, and seconds after which it is lost.
    const float Speed = 100, Lift = 1, LifeTime = 10;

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
                    Target = new GASTargetProto { TargetType = GASTargetType.Position, Entity = context.CasterEntity, Position = host.Transform.Position.ToNetVec3() },
                }).Forget();
        });
        host.AddComp<ProjectileComp>()?.AddMovement(flight);
        Fly(host).Forget();
    }

    /// Things lie still, so nobody else moves this one.
    static async Task Fly(NetEntity host)
    {
        while (host.Alive() != null && host.HasComp<ProjectileComp>())
        {
            host.Tick(Time.Delta);
            await Frame.Next();
        }
    }
}
