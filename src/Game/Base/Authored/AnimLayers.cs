/*
 * Numbers the animation layers by position, Base 0 to Face 8, so inserting one shifts those after
 * it.
 */
namespace Veyra.Base.Authored;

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
