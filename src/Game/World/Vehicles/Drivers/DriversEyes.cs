using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>Detects obstacles in front of an NPC's car. The target of a chase is ignored.</summary>
sealed class DriversEyes(Vehicle vehicle)
{
    /// <summary>Distance in metres from the car's centre to its front.</summary>
    const float Bumper = 2.5f;

    /// <summary>Distance in metres from the car's centre to its sides.</summary>
    const float Side = 0.8f;

    /// <summary>Height in metres at which obstacles are detected.</summary>
    const float Height = 0.7f;

    /// <summary>Number of rays that search for a free direction.</summary>
    const int Rays = 8;

    /// <summary>Angle in degrees that the rays cover.</summary>
    const float Fan = 120;

    /// <summary>Length of the rays in metres.</summary>
    const float Length = 10;

    static readonly int obstacles = Layers.All & ~Layers.Mask("Audio", "Grounds", "Water");
    static readonly int walls = Layers.Mask("SmallBuildings", "Bricks", "Default");

    readonly bool[] isFree = new bool[Rays];

    internal NetEntity? Quarry { get; set; }

    /// <summary>Returns the nearest obstacle straight ahead; null if none.</summary>
    internal Hit? Ahead(float distance)
    {
        Hit? nearest = null;
        for (var side = -1; side <= 1; side++)
            if (Look(side * Side, vehicle.Transform.Forward, distance, obstacles, out var hit) && !(hit.Distance >= nearest?.Distance))
                nearest = hit;
        return nearest;
    }

    internal bool Sees(Vector3 place)
    {
        var way = place + Vector3.UnitY * Height - Eye(0);
        return !PhysicsWorld.Ray(Eye(0), way, out _, way.Length(), walls, TriggerRule.Ignore, except: vehicle.rb);
    }

    /// <summary>
    /// Returns the free direction closest to the wanted one, in degrees to the right. If none is free, returns the wanted one.
    /// </summary>
    internal float FindWay(float wanted)
    {
        const float step = Fan / Rays, first = (step - Fan) / 2;
        for (var i = 0; i < Rays; i++)
        {
            var (sin, cos) = MathF.SinCos((first + i * step) * Angles.ToRadians);
            isFree[i] = !Look(sin * Side, vehicle.Transform.Forward * cos + vehicle.Transform.Right * sin, Length, obstacles, out _);
        }
        var nearest = Math.Clamp((int)MathF.Round((wanted - first) / step), 0, Rays - 1);
        for (var away = 0; away < Rays; away++)
            foreach (var i in (ReadOnlySpan<int>)[nearest - away, nearest + away])
                if ((uint)i < Rays && isFree[i])
                    return away == 0 ? wanted : first + i * step;
        return wanted;
    }

    bool Look(float aside, Vector3 direction, float distance, int layers, out Hit hit) =>
        PhysicsWorld.Ray(Eye(aside), direction, out hit, distance, layers, TriggerRule.Ignore, except: vehicle.rb)
        && (Quarry == null || hit.Collider.Object.GetInParents<NetEntity>() != Quarry);

    Vector3 Eye(float aside) => vehicle.Transform.Position + vehicle.Transform.Up * Height
        + vehicle.Transform.Forward * Bumper + vehicle.Transform.Right * aside;
}
