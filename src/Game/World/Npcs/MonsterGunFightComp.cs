namespace Veyra.World.Npcs;

/// <summary>The gun of an NPC. The server names the target and reports each shot; aiming and reloading are shown here.</summary>
public sealed class MonsterGunFightComp : GunFightComp
{
    const float Near = 40;

    /// <summary>Seconds after the last shot until a burst counts as over.</summary>
    const double Silence = 0.5;

    int fired;
    double sinceShot = double.MaxValue;

    MonsterController Npc => (MonsterController)Character;

    public override void OnUpdate(float dt)
    {
        Gun = Npc.FsmComp.CurrentState is { CanShoot: true } ? Weapons.Gun : null;
        CurrentSubState = Gun != null && Npc.Data?.ServerAnimStateData is { IsAim: true } ? SubState.Aim : SubState.Idle;
        if (Gun == null)
        {
            ReloadShare = -1;
            return;
        }
        Reload(Gun, dt);
        if (IsFighting)
            Gun.Gun.Aim();
        else
            Gun.Gun.ExitAim();
    }

    /// <summary>Returns true if an armed NPC is within 40 metres. Nobody calls the police for shots there.</summary>
    public static bool IsArmedNear(Vector3 place)
    {
        foreach (var npc in MonsterManager.MonsterMap.Values)
            if (npc.Alive()?.GunFightComp?.Gun != null && Vector3.DistanceSquared(npc.Transform.Position, place) < Near * Near)
                return true;
        return false;
    }

    public Vector3 AimPoint => FindAimPoint();

    /// <summary>True while the NPC shoots from cover without aiming.</summary>
    public bool IsBlind => Npc.Data?.ServerAnimStateData is { IsFire: true, IsAim: false };

    protected override bool IsReady => !IsBlind;

    /// <summary>Reloads between two bursts if the magazine has too few rounds for the next one. A shot cancels it.</summary>
    void Reload(RemoteWeapon weapon, float dt)
    {
        var hasFired = weapon.Gun.SinceShot < sinceShot;
        sinceShot = weapon.Gun.SinceShot;
        if (hasFired)
            (fired, ReloadShare) = (fired + 1, -1);
        else if (ReloadShare >= 0)
            ReloadShare = ReloadShare + dt / weapon.Gun.Magazine.ReloadTime is < 1 and var share ? share : -1;
        else if (sinceShot > Silence && fired > 0 && fired + GunRules.LongestBurst > weapon.Gun.Magazine.Capacity)
        {
            (fired, ReloadShare) = (0, 0);
            if (weapon.Model is { } model)
                AudioManager.PlayReloadSound(weapon.CfgId, model.Object);
        }
    }

    /// <summary>
    /// Returns the position or entity that the server names as the target. For a shot that shall miss it names a position beside the
    /// target.
    /// </summary>
    protected override Vector3 FindAimPoint()
    {
        if ((IsFighting || IsBlind) && Npc.Data?.ServerAnimStateData is { } told)
        {
            if (told.FireTargetPos != default)
                return told.FireTargetPos;
            if (NetEntityManager.TryQueryGameObject(told.FireTargetEntity, out var target))
                return target.Transform.Position + Vector3.UnitY * 1.2f;
        }
        return Npc.Transform.Position + Npc.Transform.Forward * 20 + Vector3.UnitY * 1.4f;
    }
}
