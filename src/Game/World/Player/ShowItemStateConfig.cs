namespace Veyra.World.Player;

public sealed class ShowItemStateConfig : FsmStateConfig
{
    /// <summary>Path of the animation that lifts the item.</summary>
    public string animPath = "";

    /// <summary>Milliseconds until the item appears.</summary>
    public float effectStartTime;

    /// <summary>Bone to which the item is attached.</summary>
    public BoneInfoUtil.BoneType effectBandType = BoneInfoUtil.BoneType.WeaponHolderR;

    /// <summary>Scale of the item while it grows, over <see cref="scaleDuration"/> seconds.</summary>
    public Curve ItemScaleCurve = Curve.Linear;
    public float scaleDuration = 0.5f;
}
