namespace Veyra.World.Player;

public sealed class ShowItemStateConfig : FsmStateConfig
{
    /// How he lifts it.
    public string animPath = "";

    /// Milliseconds until it is seen.
    public float effectStartTime;

    /// Where it lies.
    public BoneInfoUtil.BoneType effectBandType = BoneInfoUtil.BoneType.WeaponHolderR;

    /// How large it is while it grows, which takes so many seconds.
    public Curve ItemScaleCurve = Curve.Linear;
    public float scaleDuration = 0.5f;
}
