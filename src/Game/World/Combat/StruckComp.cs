using Veyra.Protocol;

namespace Veyra.World.Combat;

/// What a hit does to the player besides his health: his view sways, he is slower for a moment, and what is strong and near throws him
/// off his balance. The crosshair stays where it is.
public sealed class StruckComp : Comp, IUpdate, IHitInfoHandler
{
    /// The first digit of all shotguns.
    const int Shotgun = 3;

    /// Metres from which a shotgun makes nobody stagger; seconds until something does so again; metres that he is driven back.
    const float Strong = 5, Push = 0.7f;
    const double Steady = 3;

    const float Slow = 0.85f, SlowTime = 0.3f;

    static readonly CameraShakerConfig sway = new()
    {
        enabled = true, shakeTime = 0.18f, enableRotationShake = true, rotationShakeData = new ShakeData { magnitude = 0.5f, speed = 14 },
    };

    PlayerController player = null!;
    float slowLeft;
    double steadyUntil;

    /// The share of his speed that he has left.
    public float Pace => slowLeft > 0 ? Slow : 1;

    public void OnUpdate(float dt) => slowLeft -= dt;

    public void OnBeHit(HitData hit)
    {
        if (hit.HitType is not (HitKinds.Gun or HitKinds.Blast) || hit.AttackEntity == player.NetId && hit.HitType == HitKinds.Gun)
            return;
        slowLeft = SlowTime;
        CameraControlBridge.ShakeCamera(sway, null);
        if (hit.FirePosition?.ToVec3() is not { } from || Time.Now < steadyUntil
            || hit.HitType == HitKinds.Gun
            && (hit.WeaponId / 10000 != Shotgun || Vector3.Distance(from, player.Transform.Position) > Strong))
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
