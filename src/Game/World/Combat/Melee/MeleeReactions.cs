using Veyra.Protocol;

namespace Veyra.World.Combat;

/// <summary>
/// Shows how characters react to blows. A reaction that was shown at once isn't repeated when the server reports the blow.
/// </summary>
public sealed class MeleeReactions : BaseManager<MeleeReactions>
{
    /// <summary>Distance in metres by which a swing drives its target back.</summary>
    const float Swing = 1.5f;

    /// <summary>Distance in metres by which a push drives its target back.</summary>
    const float Push = 0.9f;

    /// <summary>Damage from which a blow counts as a swing.</summary>
    const int Hard = 12;

    /// <summary>Distance in metres from the body's centre to the point of impact.</summary>
    const float Chest = 0.25f;

    /// <summary>Seconds within which the server's report of a blow is recognised as already shown.</summary>
    const double Memory = 1;

    /// <summary>Radius in metres around a fight that pedestrians avoid.</summary>
    const float Ring = 4;

    /// <summary>Seconds for which pedestrians avoid a fight.</summary>
    const float Fear = 1;

    /// <summary>Times at which NPCs have hit the local player, by entity id.</summary>
    static readonly Dictionary<ulong, double> shown = [];

    /// <summary>Shows a stagger. The name of the blow's key frame selects the animation.</summary>
    public static void Show(TempKeyFrameEvent blow)
    {
        Feel(blow.CastEntity, blow.TargetEntity);
        var isSecond = blow.KeyFrameName == "Attack2";
        switch (NetEntityManager.Query(blow.TargetEntity).Alive())
        {
            case MonsterController npc:
                npc.FsmComp.Stagger(isSecond);
                npc.DialogueComp.Cry();
                break;
            case PedController { FsmComp.CanStagger: false }:
                break;
            case PedController ped when isSecond:
                ped.FsmComp.ChangeState<PedRigidize2State>();
                break;
            case PedController ped:
                ped.FsmComp.ChangeState<PedRigidize1State>();
                break;
            case PlayerController player:
                player.MeleeComp.Suffer(isSecond);
                break;
        }
    }

    public static void Shove(ulong by, ulong target, Vector3 from, bool isPush)
    {
        Feel(by, target);
        switch (NetEntityManager.Query(target).Alive())
        {
            case MonsterController npc:
                npc.FsmComp.Shove(from, isPush ? Push : Swing);
                npc.DialogueComp.Cry();
                break;
            case PedController { FsmComp.CanStagger: true } ped:
                ped.FsmComp.ChangeState<PedShovedState>();
                ped.TransformComp.PushBack(from);
                break;
            case PlayerController player:
                player.MeleeComp.BeShoved(from, isPush ? Push : Swing);
                break;
        }
    }

    /// <summary>Shows the hit of an NPC on the local player, and reports it to the server.</summary>
    internal static void Meet(MonsterController by, PlayerController player, bool isPush)
    {
        var from = by.Transform.Position;
        shown[by.NetId] = Time.Now;
        if (isPush)
            Shove(by.NetId, player.NetId, from, isPush);
        else
            Show(new TempKeyFrameEvent { KeyFrameName = "Attack2", CastEntity = by.NetId, TargetEntity = player.NetId });
        PlayerManager.CollectLocalHitDamageInfo(new DamageInfo(by.NetId, AttackerType.Npc, 0, 0, from,
            (from + player.Transform.Position) / 2, HitKinds.Fist,
            player.NetId, BodyPart: 1, Distance: 0));
    }

    protected override Task OnInit()
    {
        Listen(SceneEvents.Frame, static blow =>
        {
            if (IsNew(blow.CastEntity, blow.TargetEntity))
                Show(blow);
        });
        Listen(SceneEvents.Hit, static hit =>
        {
            if (hit.HitType != HitKinds.Fist || hit.FirePosition is not { } from || !IsNew(hit.AttackEntity, hit.TargetEntity))
                return;
            if (hit.Damage is > 0 and < Hard)
                Show(new TempKeyFrameEvent { KeyFrameName = "Attack2", CastEntity = hit.AttackEntity, TargetEntity = hit.TargetEntity });
            else
                Shove(hit.AttackEntity, hit.TargetEntity, from.ToVec3(), hit.Damage == 0);
        });
        return Task.CompletedTask;
    }

    /// <summary>
    /// Plays the sound and dust of a hit, at chest height above this position on the ground, and keeps pedestrians away.
    /// </summary>
    internal static void Thump(Vector3 ground)
    {
        var place = ground + Vector3.UnitY * 1.35f;
        AudioManager.Play3DAudioAtPos("Player_Hit", place);
        EffectManager.PlayWithAutoFree("Effects/Puff.prefab", position: place).Forget();
        DefaultWorldUtils.DefaultWorld?.System<CitySim.Crowd.Fear.AreaTriggerSystem>().CreateScaryTrigger(ground, Ring, Fear);
    }

    /// <summary>Shows the hit at the point of impact.</summary>
    static void Feel(ulong by, ulong target)
    {
        if (NetEntityManager.Query(target).Alive() is not { } struck)
            return;
        var place = struck.Transform.Position;
        if (NetEntityManager.Query(by).Alive() is { } attacker)
            place += Vector3.Normalize(attacker.Transform.Position - place + Vector3.UnitY * 0.001f) * Chest;
        Thump(place);
    }

    /// <summary>Returns false for blows that were shown before the server reported them, such as all of the local player's.</summary>
    static bool IsNew(ulong by, ulong target) => by != DataManager.PlayerEntityId
        && !(target == DataManager.PlayerEntityId && shown.Remove(by, out var at) && Time.Now - at < Memory);
}
