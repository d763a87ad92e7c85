using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// <summary>A box that a player can lift, carry and throw. The carrying player's client reports its flight to all others.</summary>
public sealed class HeavyBox : FSCHandler
{
    /// <summary>Height of the box above the carrier's feet in metres.</summary>
    const float Height = 1.92f;

    /// <summary>Forward speed of a throw in metres per second.</summary>
    const float Speed = 6.5f;

    /// <summary>Upward speed of a throw in metres per second.</summary>
    const float Lift = 2.6f;
    const float Gravity = 9.81f;

    /// <summary>Seconds between two reports of the position to the server.</summary>
    const float TellInterval = 0.1f;

    /// <summary>Seconds for smoothing the movement to the reported position.</summary>
    const float Glide = 0.12f;

    static readonly int solid = Layers.Mask("Default", "Grounds", "Bridges", "SmallBuildings", "Bricks", "Sundries");

    /// <summary>Seconds for lifting the box from the ground.</summary>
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

    /// <summary>Moves the box to its reported position, or above another player who carries it.</summary>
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

    /// <summary>Drops the box in front of the player, for example when the player dies.</summary>
    internal void Drop(PlayerController player) => Fly(player.Transform.Forward * 1.2f).Forget();

    void Raise(Transform carrier)
    {
        lifted = Math.Min(lifted + Time.Delta / LiftTime, 1);
        var place = Vector3.Lerp(lay, carrier.Position + Vector3.UnitY * Height, lifted * lifted * (3 - 2 * lifted));
        Transform.SetPose(place, carrier.Rotation);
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
            if (length > 1e-5f && Engine.Physics.PhysicsWorld.Ray(place, way / length, out var hit, length + 0.1f, solid,
                Engine.Physics.TriggerRule.Ignore))
            {
                if (hit.Normal.Y > 0.5f)
                {
                    place = hit.Point;
                    break;
                }
                // A wall stops the forward movement, and the box falls.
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
