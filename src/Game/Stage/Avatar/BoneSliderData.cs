using System.Numerics;

namespace Veyra.Stage.Avatar;

/// Moves some bones along the axes of the body, or scales them.
public sealed class BoneSliderData
{
    public enum BoneTransformOperation { Move, Scale }

    public BoneTransformOperation operation;
    public string[] bones = [];

    /// These do the opposite: the other side of a move, or the mirrored place between least and most.
    public string[] invertedBones = [];

    public Vector3 minValue, maxValue = Vector3.One;

    /// From 0 to 1. Before it is set, it changes nothing.
    internal float? Value { get; set; }

    internal (Vector3 Move, Vector3 Scale) ChangeOf(string bone)
    {
        var isInverted = invertedBones.Contains(bone);
        if (Value is not { } share || !isInverted && !bones.Contains(bone))
            return (Vector3.Zero, Vector3.One);
        var value = Vector3.Lerp(minValue, maxValue, share);
        return operation == BoneTransformOperation.Move ? (isInverted ? -value : value, Vector3.One)
            : (Vector3.Zero, isInverted ? minValue + maxValue - value : value);
    }
}
