using CitySim.Bridge;
using Engine.Input;
using Engine.Physics;
using Veyra.Server;

namespace FlowTests;

/// <summary>
/// Goes to places like a player, by keys and mouse: on foot around corners, by car along the lanes, by boat in a straight line.
/// </summary>
sealed class Stroller
{
    /// <summary>Distance in metres at which a corner counts as passed.</summary>
    const float Corner = 0.9f;

    /// <summary>Distance to the goal in metres within which a driver leaves the lanes and heads straight for it.</summary>
    const float Straight = 28;

    static readonly Key[] keys = [Key.W, Key.S, Key.A, Key.D, Key.LeftShift, Key.Space];

    static readonly int obstacles = Layers.All & ~Layers.Mask("Audio", "Grounds", "Water"), people = Layers.Mask("Npc", "Ped");

    readonly Terrain terrain = new Tables(new ServerOptions(".").PackageFolder).TerrainOf("City");
    Vector3[] way = [];
    Vector3 seen, led;
    LaneGuide? lanes;
    int corner;
    float aside;
    double movedAt, avoidsUntil, searchesAt, passesUntil;
    bool avoidsLeft;

    static PlayerController Player => PlayerManager.Controller!;

    internal static Vector3 Here => Vehicle?.Transform.Position ?? Player.Transform.Position;

    internal static Vehicle? Vehicle => Player.InteractCompNew.DrivingComp is { IsDriving: true } driving
        && Player.FsmComp.CurrentState is SeatedStateBase
        ? driving.DrivingVehicle : null;

    /// <summary>Returns a place from which the goal can be reached on foot, at this distance in metres from it.</summary>
    internal Vector3 Before(Vector3 place, float metres)
    {
        for (var turn = 0; turn < 360; turn += 30)
        {
            var from = place + Vector3.Transform(Vector3.UnitZ * metres, Angles.ToRotation(new Vector3(0, turn, 0)));
            if (terrain.TryNearest(from, out var start) && Vector3.Distance(start, from) < 1.5f
                && terrain.TryFind(start, place, out var corners)
                && corners.Zip(corners.Skip(1), Vector3.Distance).Sum() < metres * 1.4f)
                return start;
        }
        return place;
    }

    internal static void Rest()
    {
        foreach (var key in keys)
            Marksman.Press(key, false);
        InputManager.InputEvent.SendEvent(InputEventId.CameraInput, Vector2.Zero);
    }

    /// <summary>Presses the keys for the next frame. Called once per frame. Returns true once the goal is near enough.</summary>
    internal bool GoTo(Vector3 goal, float near, bool hurries = false)
    {
        if (((goal - Here) with { Y = 0 }).Length() < near)
        {
            Rest();
            return true;
        }
        if (Vector3.Distance(seen, Here) > 0.4f)
            (seen, movedAt) = (Here, Time.Now);
        if (Vehicle is { } vehicle)
            Drive(vehicle, goal);
        else
            Walk(goal, hurries);
        return false;
    }

    void Walk(Vector3 goal, bool hurries)
    {
        if (corner >= way.Length || Vector3.Distance(way[^1], goal) > 2.5f && Time.Now > searchesAt)
        {
            terrain.TryFind(Here, goal, out way);
            (corner, searchesAt) = (1, Time.Now + 1);
            if (way.Length < 2)
                way = [Here, goal];
        }
        while (corner < way.Length && ((way[corner] - Here) with { Y = 0 }).Length() < Corner)
            corner++;
        var next = corner < way.Length ? way[corner] : goal;
        // Somebody is in the way, or an obstacle that the server doesn't know.
        if (Time.Now - movedAt > 1.2 && Time.Now > avoidsUntil)
        {
            (avoidsUntil, avoidsLeft) = (Time.Now + 0.9, !avoidsLeft);
            corner = way.Length;
        }
        var avoids = Time.Now < avoidsUntil;
        var error = Marksman.Aim(Here + Vector3.Normalize((next - Here) with { Y = 0 }) * 10 + Vector3.UnitY * 0.6f);
        Marksman.Press(Key.W, avoids || MathF.Abs(error.X) < 45);
        Marksman.Press(Key.LeftShift, hurries && MathF.Abs(error.X) < 20);
        Marksman.Press(Key.A, avoids && avoidsLeft);
        Marksman.Press(Key.D, avoids && !avoidsLeft);
        Marksman.Press(Key.Space, avoids && Time.Now % 0.5 < 0.1);
    }

    void Drive(Vehicle vehicle, Vector3 goal)
    {
        var place = vehicle.Transform.Position;
        var speed = Vector3.Dot(vehicle.rb.Velocity, vehicle.Transform.Forward);
        var away = ((goal - place) with { Y = 0 }).Length();
        var (target, most) = (goal, MathF.Sqrt(8 * MathF.Max(away - 3, 0.5f)) + 1.5f);
        if (!vehicle.Kind.Floats)
        {
            if (away > Straight && FollowLanes(vehicle, goal, speed) is { } lane)
                (target, most) = lane;
            // To the sides only people matter, since they may step onto the road.
            var bumper = place + Vector3.UnitY * 0.7f + vehicle.Transform.Forward * 2.6f;
            for (var side = -3; side <= 3; side++)
                if (PhysicsWorld.Ray(bumper + vehicle.Transform.Right * side * 0.8f, vehicle.Transform.Forward, out var hit,
                    6 + speed * speed / 10, Math.Abs(side) > 1 ? people : obstacles, TriggerRule.Ignore, except: vehicle.rb))
                    most = MathF.Min(most, MathF.Sqrt(10 * MathF.Max(hit.Distance - 3, 0)));
            // Pass a queue on the other side of the road.
            if (Time.Now - movedAt > 2.5 && Time.Now > passesUntil + 1)
                (passesUntil, aside) = (Time.Now + 9, aside > 5 ? 3.4f : 6.6f);
        }
        // After a longer wait, back up and drive around the obstacle.
        if (Time.Now - movedAt > 6 && Time.Now > avoidsUntil)
            avoidsUntil = movedAt = Time.Now + 1.6;
        var local = vehicle.Transform.ToLocal(target);
        var angle = MathF.Atan2(local.X, local.Z);
        var backs = Time.Now < avoidsUntil;
        // A key is either up or down, so tap it for small angles.
        var turns = Time.Now % 0.16 < 0.16 * Math.Min(MathF.Abs(angle) * 2.2f, 1) && MathF.Abs(angle) > 0.03f;
        Marksman.Press(backs ? Key.A : Key.D, turns && angle > 0);
        Marksman.Press(backs ? Key.D : Key.A, turns && angle < 0);
        Marksman.Press(Key.W, !backs && speed < most - 0.5f);
        Marksman.Press(Key.S, backs || speed > most + 1.5f && speed > 1);
    }

    (Vector3 Place, float Speed)? FollowLanes(Vehicle vehicle, Vector3 goal, float speed)
    {
        lanes ??= LaneGuide.Make();
        if (lanes == null)
            return null;
        var isOnWay = lanes.Follow(vehicle.Transform.Position);
        if (Time.Now > searchesAt && (!isOnWay || lanes.Left < Straight || Vector3.Distance(goal, led) > 5))
        {
            searchesAt = Time.Now + 2;
            led = goal;
            lanes = LaneGuide.Make();
            isOnWay = (lanes!.Lead(vehicle.Transform.Position, vehicle.Transform.Forward, goal)
                || lanes.Lead(vehicle.Transform.Position, default, goal))
                && lanes.Follow(vehicle.Transform.Position);
        }
        if (!isOnWay)
            return null;
        var (place, most) = lanes.Ahead(Math.Clamp(speed * 0.7f, 6, 18));
        if (Time.Now < passesUntil)
        {
            var way = Vector3.Normalize(lanes.Ahead(20).Place - lanes.Ahead(18).Place);
            return (place - new Vector3(way.Z, 0, -way.X) * aside, MathF.Min(most, 7));
        }
        var toLight = lanes.ToRedLight() - 4;
        if (toLight < 3)
            movedAt = Math.Max(movedAt, Time.Now - 1);
        return (place, MathF.Min(MathF.Min(most, 15), MathF.Sqrt(10 * MathF.Max(toLight, 0))));
    }
}
