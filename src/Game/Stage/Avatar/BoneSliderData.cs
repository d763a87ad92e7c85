using System.Numerics;

namespace Veyra.Stage.Avatar;

/// <summary>A slider that moves bones along the axes of the body, or scales them.</summary>
public sealed class BoneSliderData
{
    public enum BoneTransformOperation { Move, Scale }

    public BoneTransformOperation operation;
    public string[] bones = [];

    /// <summary>
    /// Bones with the opposite effect: they move in the other direction, or are scaled inversely between the minimum and the maximum.
    /// </summary>
    public string[] invertedBones = [];

    public Vector3 minValue, maxValue = Vector3.One;

    /// <summary>The slider's value from 0 to 1. If null, it has no effect.</summary>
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
