using Engine.Physics;

namespace Veyra.World.Npcs;

/// <summary>
/// Animates dogs and pigeons, which have no skeleton. Legs move at the speed of the body; pigeons fly up when the server says so or when
/// the local player runs at them.
/// </summary>
public sealed class AnimalComp : Comp, IUpdate
{
    /// <summary>Animation id in the record of a bird that has flown away.</summary>
    const int Flown = 1;

    /// <summary>Horizontal speed of a flying bird in metres per second.</summary>
    const float Ahead = 4.5f;

    /// <summary>Climbing speed in metres per second.</summary>
    const float Up = 2.6f;

    /// <summary>Seconds after take-off when the bird is hidden.</summary>
    const float Gone = 7;

    /// <summary>Distance in metres that a dog covers during one full swing of its legs.</summary>
    const float Stride = 0.75f;

    /// <summary>Half the width of a dog in metres.</summary>
    const float HalfWidth = 0.12f;

    /// <summary>Seconds between two barks.</summary>
    const float Patience = 2.5f;

    /// <summary>Average seconds between two coos of a pigeon.</summary>
    const float Silence = 25;

    /// <summary>Distance in metres to a character within which a pigeon hops out of the way.</summary>
    const float Space = 0.6f;

    /// <summary>Speed of the hop in metres per second.</summary>
    const float Hop = 1.3f;

    /// <summary>Seconds between two checks for characters nearby.</summary>
    const float Look = 0.2f;

    /// <summary>Distance to the player in metres within which pigeons make way.</summary>
    const float Seen = 35;

    static readonly Collider[] found = new Collider[1];
    static readonly int people = Layers.Mask("Npc", "Ped");

    readonly Transform?[] legs = new Transform?[4];
    MonsterController owner = null!;
    Transform? head, tail, bird, leftWing, rightWing;
    float gait, time, flight, heading, silentUntil, looksAt;
    Vector3? trodden;
    bool isLying;

    bool HasFlown => owner.Data?.ServerAnimStateData is { AnimId: Flown };

    public void OnUpdate(float deltaTime)
    {
        time += deltaTime;
        if (bird.Alive() is { } body)
            MoveBird(body, deltaTime);
        else if (owner.IsDead)
            LieDown();
        else
            MoveDog(deltaTime);
    }

    /// <summary>Reacts to a player who runs close, before the server confirms it: a dog barks, a bird flies up.</summary>
    internal void Startle(Vector3 from)
    {
        if (owner.IsDead)
            return;
        if (bird == null)
            Bark();
        if (bird == null || flight > 0)
            return;
        heading = MonsterTransformComp.YawOf(owner.Transform.Position - from);
        flight = 0.001f;
    }

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = (MonsterController)owner;
        var root = this.owner.Transform;
        (bird, head, tail) = (root.Find("Bird"), root.Find("Head"), root.Find("Tail"));
        (leftWing, rightWing) = (root.FindDeep("WingL"), root.FindDeep("WingR"));
        foreach (var (name, leg) in new[] { ("LegFL", 0), ("LegFR", 1), ("LegBR", 2), ("LegBL", 3) })
            legs[leg] = root.Find(name);
        // Different start times keep the animals out of step.
        time = this.owner.NetId % 97 * 0.37f;
        // A bird that had flown before it spawned here doesn't show its take-off.
        flight = HasFlown ? Gone : 0;
    }

    protected override void OnClear()
    {
        flight = gait = silentUntil = looksAt = 0;
        trodden = null;
        isLying = false;
    }

    /// <summary>Lays a dead dog on its side.</summary>
    void LieDown()
    {
        if (isLying)
            return;
        isLying = true;
        var side = Angles.ToRotation(new Vector3(0, 0, 90));
        foreach (var part in owner.Transform.Children)
            part.SetLocalPose(Vector3.Transform(part.LocalPosition, side) + Vector3.UnitY * HalfWidth, side * part.LocalRotation);
    }

    void Bark()
    {
        if (time < silentUntil)
            return;
        silentUntil = time + Patience;
        AudioManager.Play3DAudioAt("Dog_Bark", owner.Object);
    }

    void MoveDog(float deltaTime)
    {
        var speed = owner.TransformComp.Speed;
        gait += speed * deltaTime / Stride * MathF.Tau;
        var swing = 32 * Math.Clamp(speed / 1.2f, 0, 1.2f);
        for (var i = 0; i < legs.Length; i++)
            Turn(legs[i], MathF.Sin(gait + i % 2 * MathF.PI) * swing, 0);
        Turn(tail, 0, MathF.Sin(time * (speed > 0.3f ? 7 : 11)) * 26);
        // A standing dog looks around.
        Turn(head, MathF.Sin(gait * 2) * 3, speed > 0.3f ? 0 : 38 * MathF.Sin(time * 0.7f) * MathF.Max(MathF.Sin(time * 0.23f), 0));
    }

    void MoveBird(Transform body, float deltaTime)
    {
        if (flight == 0 && HasFlown)
        {
            heading = owner.Data!.Transform!.EulerAngle.Y;
            // Birds of a flock take off one after another.
            flight = -0.3f * (owner.NetId % 7 / 7f) - 0.001f;
        }
        else if (flight >= Gone && !HasFlown)
            flight = 0;
        if (flight == 0)
        {
            Sit(body);
            return;
        }
        var (wasAway, wasDown) = (flight >= Gone, flight <= 0.001f);
        flight += deltaTime;
        body.Object.IsActive = flight < Gone;
        if (flight <= 0 || wasAway)
            return;
        if (wasDown)
            AudioManager.Play3DAudioAt("Pigeon_Wings", owner.Object);
        var way = Angles.ToRotation(new Vector3(0, heading + 25 * MathF.Sin(flight + owner.NetId % 13), 0));
        var (ahead, up) = (Ahead * MathF.Min(flight * 2, 1), Up * MathF.Min(flight * 3, 1));
        body.Position += (Vector3.Transform(Vector3.UnitZ, way) * ahead + Vector3.UnitY * up) * deltaTime;
        body.Rotation = way * Angles.ToRotation(new Vector3(-22, 0, 0));
        Spread(true);
        var flap = MathF.Sin(flight * 55) * 62;
        Set(leftWing, new Vector3(0, 0, -flap));
        Set(rightWing, new Vector3(0, 0, flap));
    }

    /// <summary>Lets a sitting bird peck, look up and coo.</summary>
    void Sit(Transform body)
    {
        body.Object.IsActive = true;
        if (time > silentUntil)
        {
            if (silentUntil > 0)
                AudioManager.Play3DAudioAt("Pigeon_Coo", owner.Object);
            silentUntil = time + Silence * (0.6f + Rand.EvaluateFloat());
        }
        var beat = time * 0.45f % 1;
        var isHungry = (int)(time * 0.45f) * 7 % 5 < 3;
        var bow = isHungry && beat < 0.5f ? MathF.Abs(MathF.Sin(beat * 4 * MathF.PI)) * 48 : 0;
        var hop = MakeWay() ? new Vector3(0, MathF.Abs(MathF.Sin(time * 16)) * 0.05f, 0) : default;
        body.SetLocalPose(hop, Angles.ToRotation(new Vector3(bow, 40 * MathF.Sin(MathF.Floor(time * 0.45f) * 2.4f), 0)));
        Spread(false);
    }

    /// <summary>Lets the bird hop aside if a character stands on its place. Returns true while it hops.</summary>
    bool MakeWay()
    {
        var place = owner.Transform.Position;
        if (time > looksAt)
        {
            looksAt = time + Look;
            trodden = PlayerManager.PlayerTransform is { } player && Vector3.Distance(player.Position, place) < Seen
                && PhysicsWorld.Overlap(Capsule.Sphere(Space), place + Vector3.UnitY, found, people) > 0
                ? found[0].Transform.Position : null;
        }
        if (trodden is not { } foot || (place - foot) with { Y = 0 } is var away && away.LengthSquared() < 1e-4f)
            return false;
        owner.TransformComp.Push(Vector3.Normalize(away) * Hop);
        return true;
    }

    void Spread(bool isFlying)
    {
        leftWing?.Object.IsActive = isFlying;
        rightWing?.Object.IsActive = isFlying;
    }

    static void Turn(Transform? part, float pitch, float yaw) => Set(part, new Vector3(pitch, yaw, 0));

    static void Set(Transform? part, Vector3 angles) => part?.LocalRotation = Angles.ToRotation(angles);
}
