using Veyra.Protocol;

namespace Veyra.World.Combat;

/// Shows on everybody what a blow does to him. Whoever has shown it already doesn't do so again when the server tells of it.
public sealed class MeleeReactions : BaseManager<MeleeReactions>
{
    /// Metres that somebody is driven back by a swing and by a push; harm from which a blow is a swing.
    const float Swing = 1.5f, Push = 0.9f;
    const int Hard = 12;

    /// Metres from the middle of a body to where a fist meets it.
    const float Chest = 0.25f;

    /// Seconds in which the server tells of a blow that was shown here.
    const double Memory = 1;

    /// Metres around a fight that passers-by leave free, and seconds.
    const float Ring = 4, Fear = 1;

    /// When somebody of the city has met the player of this game.
    static readonly Dictionary<ulong, double> shown = [];

    /// A stagger, by the name of its key frame.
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
            case PedController ped:
                ped.FsmComp.ChangeState<PedShovedState>();
                ped.TransformComp.PushBack(from);
                break;
            case PlayerController player:
                player.MeleeComp.BeShoved(from, isPush ? Push : Swing);
                break;
        }
    }

    /// Somebody of the city has struck the player of this game, who tells the server.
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

    /// <summary>A thump and a puff of dust, at the height of a chest over this place on the ground.</summary>
    internal static void Thump(Vector3 ground)
    {
        var place = ground + Vector3.UnitY * 1.35f;
        AudioManager.Play3DAudioAtPos("Player_Hit", place);
        EffectManager.PlayWithAutoFree("Effects/Puff.prefab", position: place).Forget();
    }

    /// All who are near see and hear that it has met, and passers-by keep away.
    static void Feel(ulong by, ulong target)
    {
        if (NetEntityManager.Query(target).Alive() is not { } struck)
            return;
        var place = struck.Transform.Position;
        if (NetEntityManager.Query(by).Alive() is { } attacker)
            place += Vector3.Normalize(attacker.Transform.Position - place + Vector3.UnitY * 0.001f) * Chest;
        Thump(place);
        DefaultWorldUtils.DefaultWorld?.System<CitySim.Crowd.Fear.AreaTriggerSystem>().CreateScaryTrigger(struck.Transform.Position, Ring, Fear);
    }

    /// One's own blows are always shown before the server tells of them.
    static bool IsNew(ulong by, ulong target) => by != DataManager.PlayerEntityId
        && !(target == DataManager.PlayerEntityId && shown.Remove(by, out var at) && Time.Now - at < Memory);
}
