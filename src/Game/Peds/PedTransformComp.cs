using Veyra.Gameplay.Lib;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Puts another player where he is on the server's timeline. Until his first step he stays where he appeared.
public sealed class PedTransformComp : Comp, IUpdate
{
    PedController _owner = null!;
    bool _useNetTransform = true;

    /// Metres a second over the ground, as he is seen to move.
    public float Speed { get; private set; }

    /// Off, something else moves him: a seat, a place to hide.
    public void SetUseNetTransform(bool value) => _useNetTransform = value;

    public void OnUpdate(float deltaTime)
    {
        if (!_useNetTransform || _owner.Data?.TransformQueue is not { } queue)
            return;
        var way = queue.Position - _owner.Transform.Position;
        _owner.Transform.SetPose(queue.Position, queue.Rotation);
        if (deltaTime > 0)
            Speed = AnimationComp.Ease(Speed, new Vector2(way.X, way.Z).Length() / deltaTime, 0.15f, deltaTime);
    }

    protected override void OnAdd(ICompOwner owner) => (_owner, _useNetTransform) = ((PedController)owner, true);

    protected override void OnClear() => Speed = 0;
}
