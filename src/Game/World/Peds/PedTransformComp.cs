namespace Veyra.World.Peds;

/// Puts another player where he is on the server's timeline. Until his first step he stays where he appeared.
public sealed class PedTransformComp : Comp, IUpdate
{
    PedController owner = null!;
    ThrownBody? thrown;
    bool useNetTransform = true;

    /// Metres a second over the ground, as he is seen to move.
    public float Speed { get; private set; }

    /// Degrees a second to the right.
    public float TurnSpeed { get; private set; }

    /// Off, something else moves him: a seat, a place to hide.
    public void SetUseNetTransform(bool value) => useNetTransform = value;

    /// This vehicle has hit him. His own game tells only later how he flies.
    internal void Throw(Transform vehicle, Vector3 speed) => thrown = new ThrownBody(owner.Transform.Position, speed, vehicle);

    public void OnUpdate(float deltaTime)
    {
        if (!useNetTransform || owner.Data?.TransformQueue is not { } queue)
            return;
        if (owner.FsmComp.CurrentState is not PedCrashState { IsOnGround: false })
            thrown = null;
        var place = thrown?.Move(queue.Position, deltaTime) ?? queue.Position;
        var way = place - owner.Transform.Position;
        var heading = Heading;
        owner.Transform.SetPose(place, queue.Rotation);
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

    protected override void OnClear()
    {
        Speed = TurnSpeed = 0;
        thrown = null;
    }
}
