/*
 * Turns a frame's kills and hits into reactions of the local player and the entity that died;
 * other events are ignored. FrameIntake calls it when the frame's data is in but before the gone
 * entities are removed, so one that dies and goes in the same frame hasn't been taken out yet.
 */
using Engine;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Lib;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;

namespace Veyra.Gameplay.Flow;

/// What happened in a frame.
[StandIn("crashes, explosions and key frames, which come with weapons and vehicles")]
static class SceneEvents
{
    internal static void Play(SceneEvent happened)
    {
        if (happened is { EnumType: SceneEventType.Kill, Kill: { } kill })
            Play(kill);
        else if (happened is { EnumType: SceneEventType.Hit, Hit: { } hit })
            PlayerManager.Controller?.GetComp<HitInfoComp>()?.ProcessThisFrameHitData(hit);
    }

    static void Play(KillInfo kill)
    {
        // Null without a controller, and then neither comparison below holds.
        var player = PlayerManager.Controller?.NetId;
        if (kill.DeadEntity == player && NetEntityManager.TryQueryGameObject(kill.KillerEntity, out var killer))
            EventManager.SendEvent(EventId.SetMurderer, killer.Transform);
        // No else here: a player who kills himself is both the dead and the killer.
        if (kill.KillerEntity == player)
            EventManager.SendEvent(EventId.EKilled, kill);
        if (NetEntityManager.Query(kill.DeadEntity)?.Comps?.Get<EventComp>() is { } events)
            events.SendEvent(EntityEventId.OnDead, kill.FinalHitData);
    }
}
