namespace Veyra.World.Npcs;

/// The gun of one of the city's people: it points where the server says, and fires when the server tells of a shot.
public sealed class MonsterGunFightComp : GunFightComp
{
    const float Chest = 1.15f, Near = 40;

    Vector3 aimPoint;

    MonsterController Npc => (MonsterController)Character;

    /// Where armed people are at home nobody calls the police for a shot.
    public static bool IsArmedNear(Vector3 place)
    {
        foreach (var npc in MonsterManager.MonsterMap.Values)
            if (npc.Alive() is { GunFightComp.Gun: not null } && Vector3.DistanceSquared(npc.Transform.Position, place) < Near * Near)
                return true;
        return false;
    }

    /// Whom he aims at, or what is beside him.
    public Vector3 AimPoint
    {
        get
        {
            if (IsFighting && Npc.Data?.ServerAnimStateData is { FireTargetPos: var beside, FireTargetEntity: var target }
                && NetEntityManager.TryQueryGameObject(target, out var whom))
                aimPoint = whom.Transform.Position + Vector3.UnitY * Chest + beside;
            return aimPoint;
        }
    }

    public override void OnUpdate(float dt)
    {
        Gun = Npc.FsmComp.CurrentState is { IsDown: false } ? Weapons.Gun : null;
        CurrentSubState = Gun != null && Npc.Data?.ServerAnimStateData is { IsAim: true } ? SubState.Aim : SubState.Idle;
        if (IsFighting)
            Gun!.Gun.Aim();
        else
            Gun?.Gun.ExitAim();
    }

    protected override Vector3 FindAimPoint() => IsFighting ? AimPoint
        : aimPoint = Npc.Transform.Position + Npc.Transform.Forward * 20 + Vector3.UnitY * 1.4f;
}
