using Engine.Assets;

namespace Veyra.World.Combat;

/// <summary>Spread of a gun's bullets. A value of 1 stands for 0.9 degrees from the hip and 0.6 degrees when aiming.</summary>
public sealed class GunDiffusionConfig : DataAsset
{
    public float baseSpreadHip = 1, baseSpreadAim = 0.3f;
    public float maxSpreadHip = 2, maxSpreadAim = 1;

    /// <summary>Spread that each shot adds, from the hip and when aiming.</summary>
    public float spreadKickHip = 0.3f, spreadKickAim = 0.15f;

    /// <summary>Seconds after a shot until the added spread begins to shrink.</summary>
    public float spreadDecayDelayTime = 0.12f;

    /// <summary>Seconds in which the added spread shrinks to zero.</summary>
    public float spreadDecayTime = 0.3f;

    /// <summary>Seconds in which the spread adapts to a change of movement or aim.</summary>
    public float fadeDuration = 0.18f;

    public Dictionary<DiffusionState, float> spreadFactors = new()
    {
        [DiffusionState.Crouch] = 0.7f, [DiffusionState.CrouchWalk] = 1, [DiffusionState.Slide] = 1.6f, [DiffusionState.Stand] = 1,
        [DiffusionState.Run] = 1.4f, [DiffusionState.Jump] = 2.2f, [DiffusionState.Sprint] = 2,
    };
}
