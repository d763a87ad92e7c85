namespace Veyra.World.Npcs;

/// The gun of somebody of the city. The server says at whom he aims, and tells of each shot.
public sealed class MonsterGunFightComp : GunFightComp
{
    const float Near = 40;

    MonsterController Npc => (MonsterController)Character;

    public override void OnUpdate(float dt)
    {
        Gun = Npc.FsmComp.CurrentState is { IsDown: false } ? Weapons.Gun : null;
        CurrentSubState = Gun != null && Npc.Data?.ServerAnimStateData is { IsAim: true } ? SubState.Aim : SubState.Idle;
        if (Gun == null)
            return;
        if (IsFighting)
            Gun.Gun.Aim();
        else
            Gun.Gun.ExitAim();
    }

    /// Where armed people are at home nobody calls the police for a shot.
    public static bool IsArmedNear(Vector3 place)
    {
        foreach (var npc in MonsterManager.MonsterMap.Values)
            if (npc.Alive()?.GunFightComp?.Gun != null && Vector3.DistanceSquared(npc.Transform.Position, place) < Near * Near)
                return true;
        return false;
    }

    public Vector3 AimPoint => FindAimPoint();

    /// Shots that shall miss go to a place beside him.
    protected override Vector3 FindAimPoint()
    {
        if (IsFighting && Npc.Data?.ServerAnimStateData is { } told)
        {
            if (told.FireTargetPos != default)
                return told.FireTargetPos;
            if (NetEntityManager.TryQueryGameObject(told.FireTargetEntity, out var target))
                return target.Transform.Position + Vector3.UnitY * 1.2f;
        }
        return Npc.Transform.Position + Npc.Transform.Forward * 20 + Vector3.UnitY * 1.4f;
    }
}
