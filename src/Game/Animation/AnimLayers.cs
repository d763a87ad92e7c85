/*
 * Numbers the layers of a LayerPlayer; AnimationComp casts a value to int as the index, so the
 * order matters.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public enum AnimLayers
{
    Base,
    RightArm,
    UpperBody,
    Arms,
    AdditiveBodyDefault,
    AdditiveBodyExtra,
    AdditiveUpperBody,
    AdditiveArms,
    Face,
}
