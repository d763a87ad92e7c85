namespace Veyra.World.Peds;

/// <summary>Moves another player's body to its position on the server's timeline.</summary>
public sealed class PedTransformComp : Comp, IUpdate
{
    PedController owner = null!;
    ThrownBody? thrown;
    bool useNetTransform = true;
    Vector3 pushed;
    float sincePush;

    /// <summary>Smoothed speed over the ground in metres per second.</summary>
    public float Speed { get; private set; }

    /// <summary>Smoothed turning speed in degrees per second, positive to the right.</summary>
    public float TurnSpeed { get; private set; }

    /// <summary>
    /// Sets whether the body follows the server's record. False while something else sets the position, such as a seat or a hiding place.
    /// </summary>
    public void SetUseNetTransform(bool value) => useNetTransform = value;

    /// <summary>Pushes the body back a little after a blow from this position, until the other client reports the real distance.</summary>
    internal void PushBack(Vector3 from)
    {
        var way = (owner.Transform.Position - from) with { Y = 0 };
        pushed = way.LengthSquared() < 1e-4f ? default : Vector3.Normalize(way) * 0.5f;
        sincePush = 0;
    }

    /// <summary>Predicts the flight after a vehicle's hit, until the other client reports it.</summary>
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
            // The push moves the body away within 0.15 seconds, then back as the reported movement catches up.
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
