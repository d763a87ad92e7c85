using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// A box that somebody lifts over his head, carries and throws. For others it follows his hands, and flies as his game says.
public sealed class HeavyBox : FSCHandler
{
    /// Metres above the feet of who carries it.
    const float Height = 1.92f;

    /// Metres a second: ahead and up.
    const float Speed = 6.5f, Lift = 2.6f, Gravity = 9.81f;

    /// Seconds after which the server hears the next place.
    const float TellInterval = 0.1f;

    /// Seconds in which it gets to where the server has it.
    const float Glide = 0.12f;

    static readonly int solid = Layers.Mask("Default", "Grounds", "Bridges", "SmallBuildings", "Bricks", "Sundries");

    /// Seconds from the ground over somebody's head.
    const float LiftTime = 0.35f;

    Vector3 lay;
    float lifted;
    bool isOurs;
    Engine.Physics.Collider? body;

    internal override float ArmLength => 0.7f;

    ulong Holder => Thing?.Data?.HoldUpData?.HoldByEntity ?? 0;

    public override void OnStartSpecialInteract(PlayerController player)
    {
        if (Thing is not { } thing)
            return;
        player.FsmComp.GetState<HoldUpState>()!.Prepare(this);
        player.FsmComp.ChangeState<HoldUpState>();
        NetCmd.HoldUpSceneObject(new HoldUpSceneObjectReq { EntityId = thing.NetId }).Forget();
        Follow(player).Forget();
    }

    /// Where the server has it, or over the head of another one.
    protected override void Update()
    {
        if (isOurs || Thing is not { Data: { } data })
            return;
        var other = Holder == 0 ? null : NetEntityManager.GetTransformByNetId(Holder);
        SetSolid(other == null);
        if (other != null)
        {
            Raise(other);
            return;
        }
        (lay, lifted) = (Transform.Position, 0);
        if (Vector3.DistanceSquared(Transform.Position, data.Position) > 1e-4f)
            Transform.SetPose(Vector3.Lerp(Transform.Position, data.Position, Math.Min(Time.Delta / Glide, 1)),
                Angles.ToRotation(data.EulerAngle));
    }

    internal void Throw(PlayerController player) => Fly(player.Transform.Forward * Speed + Vector3.UnitY * Lift).Forget();

    /// At his feet: death and the like leave no time to throw.
    internal void Drop(PlayerController player) => Fly(player.Transform.Forward * 1.2f).Forget();

    void Raise(Transform carrier)
    {
        lifted = Math.Min(lifted + Time.Delta / LiftTime, 1);
        Transform.SetPose(Vector3.Lerp(lay, carrier.Position + Vector3.UnitY * Height, lifted * lifted * (3 - 2 * lifted)), carrier.Rotation);
    }

    async Task Follow(PlayerController player)
    {
        isOurs = true;
        SetSolid(false);
        (lay, lifted) = (Transform.Position, 0);
        while (player.Alive() != null && Thing != null && player.FsmComp.CurrentState is HoldUpState)
        {
            Raise(player.Transform);
            await Frame.Next();
        }
    }

    async Task Fly(Vector3 velocity)
    {
        if (Thing is not { } thing)
            return;
        var place = Transform.Position;
        NetCmd.ThrowHoldUpObject(new ThrowHoldUpObjectReq { ObjectEntity = thing.NetId, ThrowDirection = velocity.ToNetVec3() }).Forget();
        for (var untold = 0f; Thing != null; untold += Time.Delta)
        {
            velocity.Y -= Gravity * Time.Delta;
            var way = velocity * Time.Delta;
            var length = way.Length();
            if (length > 1e-5f && Engine.Physics.PhysicsWorld.Ray(place, way / length, out var hit, length + 0.1f, solid, Engine.Physics.TriggerRule.Ignore))
            {
                if (hit.Normal.Y > 0.5f)
                {
                    place = hit.Point;
                    break;
                }
                // Walls send it down.
                velocity = new Vector3(0, MathF.Min(velocity.Y, 0), 0);
                way = default;
            }
            place += way;
            Transform.Position = place;
            if (untold > TellInterval)
            {
                untold = 0;
                Tell(thing, place);
            }
            await Frame.Next();
        }
        if (Thing == null)
            return;
        Transform.SetPose(place, Angles.ToRotation(new Vector3(0, Transform.WorldAngles.Y, 0)));
        SetSolid(true);
        AudioManager.Play3DAudioAt("Item_Clink", Object);
        Tell(thing, place);
        await NetCmd.EndUpThrowHoldUpObject(new EndUpThrowHoldUpObjectReq { ObjectEntity = thing.NetId });
        isOurs = false;
    }

    void Tell(NetObject thing, Vector3 place) => NetCmd.SyncEntityTransform(new SyncEntityTransformReq
        { EntityId = thing.NetId, Location = place.ToNetVec3(), Rotation = Transform.WorldAngles.ToNetVec3() }).Forget();

    void SetSolid(bool value)
    {
        body ??= Get<Engine.Physics.Collider>();
        if (body != null)
            body.IsEnabled = value;
    }
}
