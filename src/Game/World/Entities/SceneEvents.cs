using Veyra.Protocol;

namespace Veyra.World.Entities;

/// What happened in a frame.
[StandIn("key frames")]
static class SceneEvents
{
    /// Metres.
    const float ExplosionRadius = 3;

    internal static void Play(SceneEvent happened)
    {
        if (happened is { EnumType: SceneEventType.Kill, Kill: { } kill })
            Play(kill);
        else if (happened is { EnumType: SceneEventType.Hit, Hit: { } hit })
            PlayerManager.Controller?.GetComp<HitInfoComp>()?.ProcessThisFrameHitData(hit);
        else if (happened is { EnumType: SceneEventType.Explosion, Explosion: { Position: { } place } bang }
            && VehicleManager.TryQuery(bang.MainEntity, out var vehicle))
            ExplosionComp.CreateExplosion(new Vector3(place.X, place.Y, place.Z), ExplosionRadius);
        else if (happened is { EnumType: SceneEventType.Crash, Crash: { } crash })
            Play(crash);
    }

    /// Who drives has heard the blow already.
    static void Play(CrashData crash)
    {
        if (NetEntityManager.TryQueryGameObject(crash.TargetEntity, out var struck))
        {
            if (VehicleManager.TryQuery(crash.SelfEntity, out var vehicle) && !vehicle.IsPlayerInVehicle())
                vehicle.VehicleCollisionHandlerComp.SoundStrike(struck.Transform.Position + Vector3.UnitY, crash.Speed);
            AudioManager.PlayMediumHitSound(AudioManager.People, struck);
        }
        if (crash.TargetEntity == PlayerManager.Controller?.NetId)
            PlayerManager.Controller.FsmComp.BeHit(crash);
    }

    static void Play(KillInfo kill)
    {
        var player = PlayerManager.Controller?.NetId;
        if (kill.DeadEntity == player && NetEntityManager.TryQueryGameObject(kill.KillerEntity, out var killer))
            EventManager.SendEvent(EntityEvents.SetMurderer, killer.Transform);
        if (kill.KillerEntity == player)
            EventManager.SendEvent(EntityEvents.EKilled, kill);
        if (NetEntityManager.Query(kill.DeadEntity)?.Comps?.Get<EventComp>() is { } events)
            events.SendEvent(EntityEventId.OnDead, kill.FinalHitData);
    }
}
