namespace Veyra.World.Peds;

/// Puts another player where he is on the server's timeline. Until his first step he stays where he appeared.
public sealed class PedTransformComp : Comp, IUpdate
{
    PedController owner = null!;
    ThrownBody? thrown;
    bool useNetTransform = true;
    Vector3 pushed;
    float sincePush;

    /// Metres a second over the ground, as he is seen to move.
    public float Speed { get; private set; }

    /// Degrees a second to the right.
    public float TurnSpeed { get; private set; }

    /// Off, something else moves him: a seat, a place to hide.
    public void SetUseNetTransform(bool value) => useNetTransform = value;

    /// A blow from there drives him back a little, until his own game tells how far.
    internal void PushBack(Vector3 from)
    {
        var way = (owner.Transform.Position - from) with { Y = 0 };
        pushed = way.LengthSquared() < 1e-4f ? default : Vector3.Normalize(way) * 0.5f;
        sincePush = 0;
    }

    /// This vehicle has hit him. His own game tells only later how he flies.
    internal void Throw(Transform vehicle, Vector3 speed) => thrown = new ThrownBody(owner.Transform.Position, speed, vehicle);

    public void OnUpdate(float deltaTime)
    {
        if (!useNetTransform || owner.Data?.TransformQueue is not { } queue)
            return;
        if (owner.FsmComp.CurrentState is not PedCrashState { IsOnGround: false })
            thrown = null;
        var place = thrown?.Move(queue.Position, deltaTime) ?? queue.Position;
        if (pushed != default)
        {
            // There quickly, and back as his own moves catch up.
            sincePush += deltaTime;
            place += pushed * (sincePush < 0.15f ? sincePush / 0.15f : MathF.Max(1 - (sincePush - 0.15f) / 0.5f, 0));
            pushed = sincePush > 0.65f ? default : pushed;
        }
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
