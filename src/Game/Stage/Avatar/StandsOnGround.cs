using Engine.Animation;

namespace Veyra.Stage.Avatar;

/// A body whose feet darken the ground below them.
public sealed class StandsOnGround : Component
{
    internal Transform? Left { get; private set; }

    internal Transform? Right { get; private set; }

    protected override void OnEnable()
    {
        Left = Transform.FindDeep("LeftFoot");
        Right = Transform.FindDeep("RightFoot");
        FootShadows.Add(this);
    }

    protected override void OnDisable() => FootShadows.Remove(this);
}
