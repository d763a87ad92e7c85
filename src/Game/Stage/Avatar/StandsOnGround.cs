using Engine.Animation;

namespace Veyra.Stage.Avatar;

/// <summary>Marks a body whose feet cast shadows on the ground.</summary>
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
