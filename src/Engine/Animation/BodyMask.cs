using Engine.Assets;

namespace Engine.Animation;

/// The part of a body that a layer moves.
public sealed class BodyMask : DataAsset
{
    /// These bones with all below them.
    public string[] Bones = [];
}
