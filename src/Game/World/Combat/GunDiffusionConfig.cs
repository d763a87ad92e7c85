using Engine.Assets;

namespace Veyra.World.Combat;

/// How far the bullets of a gun stray. A radius of 1 is 0.9 degrees from the hip, and 0.6 aimed.
public sealed class GunDiffusionConfig : DataAsset
{
    public float baseSpreadHip = 1, baseSpreadAim = 0.3f;
    public float maxSpreadHip = 2, maxSpreadAim = 1;

    /// What each shot adds.
    public float spreadKickHip = 0.3f, spreadKickAim = 0.15f;

    /// Seconds until that begins to go, and until it has gone.
    public float spreadDecayDelayTime = 0.12f, spreadDecayTime = 0.3f;

    /// Seconds in which he becomes steadier or less steady.
    public float fadeDuration = 0.18f;

    public Dictionary<DiffusionState, float> spreadFactors = new()
    {
        [DiffusionState.Crouch] = 0.7f, [DiffusionState.CrouchWalk] = 1, [DiffusionState.Slide] = 1.6f, [DiffusionState.Stand] = 1,
        [DiffusionState.Run] = 1.4f, [DiffusionState.Jump] = 2.2f, [DiffusionState.Sprint] = 2,
    };
}
