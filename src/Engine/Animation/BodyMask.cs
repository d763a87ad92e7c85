using Engine.Assets;

namespace Engine.Animation;

/// <summary>Names the part of a body that an animation layer moves.</summary>
public sealed class BodyMask : DataAsset
{
    /// <summary>Names of bones. Each stands for itself and all bones below it.</summary>
    public string[] Bones = [];
}
