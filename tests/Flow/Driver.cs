using Engine.Input;
using Engine.Physics;
using Veyra.Protocol;

namespace FlowTests;

/// <summary>
/// Drives by keys along the route shown on the street. Avoids obstacles and slows down for bends. With a courage of 1 it drives as fast as
/// a good driver; with less, it brakes earlier and never reaches top speed.
/// </summary>
sealed class Driver
{
    /// <summary>Sideways acceleration in bends, in metres per second squared.</summary>
    const float Grip = 6.5f;

    /// <summary>Deceleration when braking, in metres per second squared.</summary>
    const float Braking = 6;

    /// <summary>Distance in metres by which the car may leave the route in a bend.</summary>
    const float Room = 7;

    static readonly Key[] keys = [Key.W, Key.S, Key.A, Key.D];

    static readonly int obstacles = Layers.All & ~Layers.Mask("Audio", "Grounds", "Water", "Player", "PlayerBones");

    /// <summary>Distances to the right of the route at which the driver looks for a free path, in metres.</summary>
    static readonly float[] asides = [0, 1.5f, -1.5f, 3, -3, 4.5f, -4.5f, 6.5f, -6.5f];

    readonly float courage;
    readonly List<Vector3> way = [];
    Vector3? beyond;
    float aside;
    double movedAt = Time.Now, backUntil;
    bool wasRiding;

    internal Driver(float courage = 1)
    {
        this.courage = courage;
        // Arrows above a gate tell in which direction the route continues.
        new EventListener().Listen(SceneCmd.UpdateUserData, news =>
        {
            if (news.TagData is { } tags)
                beyond = tags.TagInfoList.FirstOrDefault(static tag => tag is { MapType: MapType.World, Rotation.Y: not 0 }) is { } gate
                    ? gate.Pos!.ToVec3()
                    + Vector3.Transform(Vector3.UnitZ * 60, Angles.ToRotation(new Vector3(0, gate.Rotation!.Y, 0))) : null;
        });
    }

    /// <summary>Preferred distance to the right of the route, for roads with traffic, in metres.</summary>
    internal float Lane { get; init; }

    /// <summary>Number of times that the player has lost the vehicle.</summary>
    internal int Falls { get; private set; }

    internal static void Rest()
    {
        foreach (var key in keys)
            Marksman.Press(key, false);
    }

    /// <summary>Presses the keys for the next frame. Called once per frame.</summary>
    internal void Drive()
    {
        var car = Stroller.Vehicle;
        Falls += wasRiding && car == null ? 1 : 0;
        wasRiding = car != null;
        if (car == null || InputManager.IsOff || !FindWay(car.Transform.Position))
        {
            Rest();
            movedAt = Time.Now;
            return;
        }
        var speed = Vector3.Dot(car.rb.Velocity, car.Transform.Forward);
        if (MathF.Abs(speed) > 1.5f)
            movedAt = Time.Now;
        else if (Time.Now - movedAt > 2.5)
            backUntil = movedAt = Time.Now + 1.6;
        var goesBack = Time.Now < backUntil;
        var target = Ahead(6 + MathF.Max(speed, 0) * 0.55f);
        var free = Avoid(car, target, speed);
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, target - car.Transform.Position));
        var local = car.Transform.ToLocal(target + right * aside);
        var angle = MathF.Atan2(local.X, local.Z);
        // A key is either up or down, so tap it for small angles.
        var turns = MathF.Abs(angle) > 0.03f && Time.Now % 0.12 < 0.12 * Math.Min(MathF.Abs(angle) * 3, 1);
        var mostForObstacles = MathF.Abs(angle) > 1 ? 5 : MathF.Sqrt(2 * Braking * MathF.Max(free - 4, 1));
        var most = MathF.Min(MostSpeed(), mostForObstacles) * (0.5f + courage / 2);
        Marksman.Press(Key.S, goesBack || speed > most + 2);
        Marksman.Press(Key.W, !goesBack && speed < most && !(courage < 1 && Time.Now % 1 > courage));
        Marksman.Press(Key.D, turns && angle > 0 != goesBack);
        Marksman.Press(Key.A, turns && angle < 0 != goesBack);
    }

    /// <summary>Finds the route from a place. Returns false if no route is shown.</summary>
    bool FindWay(Vector3 place)
    {
        var line = MapManager.MissionNavPoints;
        if (line.Count < 2)
            return false;
        var (at, best, near) = (0, float.MaxValue, line[0]);
        for (var i = 0; i < line.Count - 1; i++)
        {
            var step = line[i + 1] - line[i];
            var on = line[i] + step * Math.Clamp(Vector3.Dot(place - line[i], step) / MathF.Max(step.LengthSquared(), 0.01f), 0, 1);
            if (Vector3.Distance(on, place) is var away && away < best - 0.5f)
                (at, best, near) = (i, away, on);
        }
        way.Clear();
        way.Add(near);
        // Some points of the route lie in the same place.
        foreach (var next in line.Skip(at + 1).Concat(beyond is { } then ? [then] : Array.Empty<Vector3>()))
            if (Vector3.Distance(next, way[^1]) > (way.Count == 1 ? 0.1f : 4))
                way.Add(next);
        return true;
    }

    Vector3 Ahead(float metres)
    {
        for (var i = 0; i < way.Count - 1; i++)
        {
            var gap = Vector3.Distance(way[i], way[i + 1]);
            if (gap >= metres)
                return Vector3.Lerp(way[i], way[i + 1], metres / gap);
            metres -= gap;
        }
        return way[^1];
    }

    /// <summary>Returns the speed in metres per second at which the car can still take all bends ahead.</summary>
    float MostSpeed()
    {
        var (most, away) = (60f, 0f);
        for (var i = 1; i < way.Count && away < 150; i++)
        {
            var before = way[i] - way[i - 1];
            away += before.Length();
            // The first stretch also continues behind the car.
            var straight = i == 1 ? MathF.Max(before.Length(), 2 * Room) : before.Length();
            // Beyond the last point, the direction isn't known yet.
            var bend = 10f;
            if (i < way.Count - 1)
            {
                var after = way[i + 1] - way[i];
                var half = MathF.Acos(Math.Clamp(Vector3.Dot(Vector3.Normalize(before), Vector3.Normalize(after)), -1, 1)) / 2;
                if (half < 0.05f)
                    continue;
                var radius = MathF.Min(MathF.Min(straight, after.Length()) / 2 / MathF.Tan(half),
                    Room / MathF.Max(1 / MathF.Cos(half) - 1, 0.001f));
                bend = MathF.Max(MathF.Sqrt(Grip * radius), 4);
            }
            else if (beyond != null)
                continue;
            most = MathF.Min(most, MathF.Sqrt(bend * bend + 2 * Braking * MathF.Max(away - 6, 0)));
        }
        return most;
    }

    /// <summary>Chooses the freest path, and returns the length in metres for which it is free.</summary>
    float Avoid(Veyra.World.Vehicles.Vehicle car, Vector3 target, float speed)
    {
        const float change = 0.8f;
        var (place, length) = (car.Transform.Position + Vector3.UnitY * 0.55f, 10 + MathF.Max(speed, 0) * 1.6f);
        var half = car.Kind.HasDoors ? 1.15f : 0.5f;
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, (target - place) with { Y = 0 }));
        var (best, free, chosen) = (float.MinValue, 0f, aside);
        foreach (var side in asides)
        {
            var way = Vector3.Normalize((target + right * side - place) with { Y = 0 });
            var gap = MathF.Min(Gap(0), MathF.Min(Gap(half), Gap(-half)));
            var worth = gap - MathF.Abs(side - Lane) * 2 - MathF.Abs(side - aside) * change;
            if (worth > best)
                (best, free, chosen) = (worth, gap, side);

            float Gap(float from) =>
                PhysicsWorld.Ray(place + right * from, way, out var hit, length, obstacles, TriggerRule.Ignore, except: car.rb)
                    ? hit.Distance : length;
        }
        aside = chosen;
        return free < length ? free : float.MaxValue;
    }
}
