namespace Veyra.World.Vehicles;

/// The way on foot round its body to a door.
public partial class Vehicle
{
    /// Metres from which one goes straight to the door.
    const float AtTheDoor = 1.7f;

    static readonly List<Transform> corners = [];

    /// Of its outline on the ground, as high as the place that is asked for. That itself, if it lies within.
    public Vector3 NearestPoint(Vector3 place)
    {
        if (VehiclePrefabConfig.BoundingTrigger.Alive() is not { } box)
            return Transform.Position with { Y = place.Y };
        var local = box.Transform.ToLocal(place);
        var (low, high) = (box.Center - box.Size / 2, box.Center + box.Size / 2);
        return box.Transform.ToWorld(Vector3.Clamp(local, low with { Y = local.Y }, high with { Y = local.Y }));
    }

    /// The driver's door comes last.
    public void GetNearestDriveTracePoints(Vector3 pos, List<Transform> list)
    {
        if (vehicleEnterPoints.Length > 0)
            GoRound(pos, vehicleEnterPoints[0], list);
    }

    /// To the nearest of the others.
    public void GetNearestRideTracePoints(Vector3 pos, List<Transform> list, out CarDoor.DoorPosition carDoor)
    {
        carDoor = default;
        var nearest = float.MaxValue;
        for (var i = 1; i < vehicleEnterPoints.Length; i++)
            if (Vector3.DistanceSquared(vehicleEnterPoints[i].Position, pos) is var away && away < nearest)
            {
                nearest = away;
                carDoor = (CarDoor.DoorPosition)i;
            }
        if (nearest < float.MaxValue)
            GoRound(pos, vehicleEnterPoints[(int)carDoor], list);
    }

    /// From corner to corner, each time to the nearest that is left, until the door is nearer than all of them.
    void GoRound(Vector3 pos, Transform door, List<Transform> list)
    {
        var way = pos - door.Position;
        var isBehindBody = Vector3.Dot(way, door.Forward) > 0 && new Vector2(way.X, way.Z).Length() > AtTheDoor;
        corners.Clear();
        var config = VehiclePrefabConfig;
        foreach (var corner in (ReadOnlySpan<Transform?>)[config.BoundingBoxFrontLeft, config.BoundingBoxFrontRight,
            config.BoundingBoxRearLeft, config.BoundingBoxRearRight])
            if (corner != null && isBehindBody)
                corners.Add(corner);
        while (corners.Count > 0)
        {
            var next = corners[0];
            foreach (var corner in corners)
                if (Vector3.DistanceSquared(corner.Position, pos) < Vector3.DistanceSquared(next.Position, pos))
                    next = corner;
            if (corners.Count < 4 && Vector3.DistanceSquared(door.Position, pos) <= Vector3.DistanceSquared(next.Position, pos))
                break;
            corners.Remove(next);
            list.Add(next);
            pos = next.Position;
        }
        list.Add(door);
    }
}
