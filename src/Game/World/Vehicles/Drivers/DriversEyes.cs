using Engine.Physics;

namespace Veyra.World.Vehicles;

/// What a driver of the city sees ahead of his car. What he is after is no obstacle.
sealed class DriversEyes(Vehicle vehicle)
{
    /// Metres from the middle of the car to its bumper and to its sides, and from the ground to its bonnet.
    const float Bumper = 2.5f, Side = 0.8f, Height = 0.7f;

    /// A fan of so many rays, so many degrees wide and so many metres long.
    const int Rays = 8;
    const float Fan = 120, Length = 10;

    static readonly int obstacles = Layers.All & ~Layers.Mask("Audio", "Grounds", "Water");
    static readonly int walls = Layers.Mask("SmallBuildings", "Bricks", "Default");

    readonly bool[] isFree = new bool[Rays];

    internal NetEntity? Quarry { get; set; }

    /// The nearest thing that the car would run into.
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

    /// The free direction next to the wanted one, in degrees to the right. With none free it stays.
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

    Vector3 Eye(float aside) => vehicle.Transform.Position + vehicle.Transform.Up * Height + vehicle.Transform.Forward * Bumper + vehicle.Transform.Right * aside;
}
