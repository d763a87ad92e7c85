using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Handles fights with bare hands. Clients report whom their player has hit; the server checks whether that is possible.</summary>
sealed class Blows : Feature
{
    /// <summary>Tolerance in metres: each client sees the other person at a slightly different place.</summary>
    const float Slack = 0.9f;

    /// <summary>Maximum number of blows in a second.</summary>
    const double PerSecond = 3;

    /// <summary>Factor for the damage with a bat in the hand.</summary>
    const double Club = 3;

    /// <summary>Limits the blows of each player, by entity.</summary>
    readonly Dictionary<ulong, Budget> arms = [];

    public Blows(GameServer server) : base(server) => Answer(SceneCmd.KeyFrameEventCollision, Strike);

    internal override void Leave(Citizen citizen) => arms.Remove(citizen.Entity);

    /// <summary>Handles a swing or push, which drives the victim back. Returns false if the hit isn't one with the fist.</summary>
    internal bool Take(Citizen citizen, HitData hit)
    {
        if (hit.HitType != HitKinds.Fist)
            return false;
        // The client says whether the player was running and therefore only pushed. That can only reduce the damage.
        Meet(citizen, hit.TargetEntity, hit.AttackComboId == 0 && hit.CellIndex == 1 ? Blow.Shove : Blow.Swing);
        return true;
    }

    /// <summary>Handles the first two punches, which only make the victim stagger.</summary>
    void Strike(Citizen citizen, KeyFrameEventCollisionReq request)
    {
        if (request.OwnerEntity == citizen.Entity && Blow.ByName.TryGetValue(request.KeyFrameName ?? "", out var blow))
            Meet(citizen, request.CollisionEntity, blow);
    }

    void Meet(Citizen citizen, ulong target, Blow blow)
    {
        if (!citizen.CanAct || citizen.Seat != null || !arms.TryGetValue(citizen.Entity, out var arm)
            && (arms[citizen.Entity] = arm = new Budget(Server.Clock, PerSecond, seconds: 1)) == null || !arm.Spend(1))
            return;
        // Something in the hand adds damage and reach.
        if (blow.Amount > 0 && Weapons.InHand(citizen) is { WeaponGunData: null })
            blow = blow with { Amount = blow.Amount * Club, Reach = blow.Reach + 0.4f };
        var reach = blow.Reach + Slack;
        if (citizen.Scene.Entities.Find<Npc>(target) is { } npc)
        {
            if (!npc.Vitals.IsDead && npc.Seat == null && (citizen.Trail.DistanceTo(npc.Place, Universe.Now, 1) <= reach
                || npc.Trail.DistanceTo(citizen.Role.Place, Universe.Now, 1) <= reach))
            {
                Tell(citizen, npc.Entity, npc.Place, blow, happened => citizen.Scene.Show(citizen, happened));
                Server.Features.Get<Neighbours>().Hurt(npc, citizen, blow);
            }
            return;
        }
        if (citizen.Scene.Find(target) is not { Seat: null } whom || whom == citizen || whom.Vitals.IsDead
            || whom.IsPeaceful || citizen.IsPeaceful
            || whom.Trail.DistanceTo(citizen.Role.Place, Universe.Now, 1) > reach
            && citizen.Trail.DistanceTo(whom.Role.Place, Universe.Now, 1) > reach)
            return;
        Tell(citizen, whom.Entity, whom.Role.Place, blow, happened => whom.Scene.Show(whom, happened));
        if (blow.Amount > 0 && Health.MayHurt(citizen.Entity, whom))
            whom.Vitals.Hurt(new Harm(HarmKind.Blow, blow.Amount, citizen.Entity));
        Server.Features.Get<Neighbours>().Alarm(citizen.Scene, citizen.Role.Place, citizen);
    }

    static void Tell(Citizen by, ulong target, Vector3 place, Blow blow, Action<SceneEvent> show) => show(Blow.ByName.ContainsKey(blow.Name)
        ? new SceneEvent
        {
            EnumType = SceneEventType.Frame,
            Frame = new TempKeyFrameEvent { KeyFrameName = blow.Name, CastEntity = by.Entity, TargetEntity = target },
        }
        : new SceneEvent
        {
            EnumType = SceneEventType.Hit,
            Hit = new HitData
            {
                AttackEntity = by.Entity, TargetEntity = target, HitType = HitKinds.Fist, Damage = (int)blow.Amount,
                FirePosition = Scene.Of(by.Role.Place), HitPosition = Scene.Of((by.Role.Place + place) / 2),
            },
        });
}
