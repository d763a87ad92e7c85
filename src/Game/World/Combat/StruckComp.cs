using Veyra.Protocol;

namespace Veyra.World.Combat;

/// <summary>
/// Shows the effects of a hit on the local player: the view shakes, the player is slower for a moment, and strong hits cause a stagger.
/// </summary>
public sealed class StruckComp : Comp, IUpdate, IHitInfoHandler
{
    /// <summary>First digit of the ids of all shotguns.</summary>
    const int Shotgun = 3;

    /// <summary>Distance in metres within which a shotgun causes a stagger.</summary>
    const float Strong = 5;

    /// <summary>Distance in metres by which the player is pushed back.</summary>
    const float Push = 0.7f;

    /// <summary>Seconds after a stagger during which no other can follow.</summary>
    const double Steady = 3;

    /// <summary>Factor for the player's speed after a hit.</summary>
    const float Slow = 0.85f;

    /// <summary>Seconds for which a hit slows the player down.</summary>
    const float SlowTime = 0.3f;

    static readonly CameraShakerConfig sway = new()
    {
        enabled = true, shakeTime = 0.18f, enableRotationShake = true, rotationShakeData = new ShakeData { magnitude = 0.5f, speed = 14 },
    };

    PlayerController player = null!;
    float slowLeft;
    double steadyUntil;

    /// <summary>Factor for the player's speed, which is lower for a while after a hit.</summary>
    public float Pace => slowLeft > 0 ? Slow : 1;

    public void OnUpdate(float dt) => slowLeft -= dt;

    public void OnBeHit(HitData hit)
    {
        if (hit.HitType is not (HitKinds.Gun or HitKinds.Blast) || hit.AttackEntity == player.NetId && hit.HitType == HitKinds.Gun)
            return;
        slowLeft = SlowTime;
        CameraControlBridge.ShakeCamera(sway, null);
        // The server throws the player back from an explosion.
        if (hit.FirePosition?.ToVec3() is not { } from || Time.Now < steadyUntil || hit.HitType == HitKinds.Blast
            || hit.WeaponId / 10000 != Shotgun || Vector3.Distance(from, player.Transform.Position) > Strong)
            return;
        steadyUntil = Time.Now + Steady;
        player.MeleeComp.BeShoved(from, Push);
    }

    protected override void OnAdd(ICompOwner owner)
    {
        player = (PlayerController)owner;
        player.GetComp<HitInfoComp>()!.RegisterHitInfoHandler(this);
    }

    protected override void OnClear() => slowLeft = 0;
}
