/*
 * Overwrites the chosen parts of this object's transform in LateUpdate; while the target is
 * missing or destroyed, the last pose stays.
 */
namespace Veyra.World.Interaction;

/// <summary>Copies the position, rotation or scale of another object each frame.</summary>
public sealed class CopyTransform : Behaviour
{
    public Transform? targetObject;

    public bool copyPosition = true, copyRotation = true, copyScale = true;

    protected override void LateUpdate()
    {
        if (targetObject.Alive() is not { } target)
            return;
        if (copyPosition)
            Transform.Position = target.Position;
        if (copyRotation)
            Transform.Rotation = target.Rotation;
        // This is the local scale, so under differently scaled parents the two objects still
        // differ in size.
        if (copyScale)
            Transform.LocalScale = target.LocalScale;
    }
}
