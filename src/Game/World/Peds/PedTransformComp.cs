namespace Veyra.World.Peds;

/// Puts another player where he is on the server's timeline. Until his first step he stays where he appeared.
public sealed class PedTransformComp : Comp, IUpdate
{
    PedController owner = null!;
    bool useNetTransform = true;

    /// Metres a second over the ground, as he is seen to move.
    public float Speed { get; private set; }

    /// Degrees a second to the right.
    public float TurnSpeed { get; private set; }

    /// Off, something else moves him: a seat, a place to hide.
    public void SetUseNetTransform(bool value) => useNetTransform = value;

    public void OnUpdate(float deltaTime)
    {
        if (!useNetTransform || owner.Data?.TransformQueue is not { } queue)
            return;
        var way = queue.Position - owner.Transform.Position;
        var heading = Heading;
        owner.Transform.SetPose(queue.Position, queue.Rotation);
        if (deltaTime <= 0)
            return;
        Speed = AnimationComp.Ease(Speed, new Vector2(way.X, way.Z).Length() / deltaTime, 0.15f, deltaTime);
        TurnSpeed = AnimationComp.Ease(TurnSpeed, MathF.IEEERemainder(Heading - heading, 360) / deltaTime, 0.15f, deltaTime);
    }

    float Heading => owner.Transform.Forward is var ahead ? MathF.Atan2(ahead.X, ahead.Z) * Core.Angles.ToDegrees : 0;

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = (PedController)owner;
        useNetTransform = true;
    }

    protected override void OnClear() => Speed = TurnSpeed = 0;
}
