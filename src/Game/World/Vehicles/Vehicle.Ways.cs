namespace Veyra.World.Vehicles;

/// <summary>Ways on foot around the vehicle to its doors.</summary>
public partial class Vehicle
{
    /// <summary>Distance in metres to a door below which the way leads straight there.</summary>
    const float AtTheDoor = 1.7f;

    /// <summary>
    /// Returns the nearest point of the vehicle's outline, at the height of the given position. A position within the outline is returned
    /// unchanged.
    /// </summary>
    public Vector3 NearestPoint(Vector3 place)
    {
        if (VehiclePrefabConfig.BoundingTrigger.Alive() is not { } box)
            return Transform.Position with { Y = place.Y };
        var local = box.Transform.ToLocal(place);
        var (low, high) = (box.Center - box.Size / 2, box.Center + box.Size / 2);
        return box.Transform.ToWorld(Vector3.Clamp(local, low with { Y = local.Y }, high with { Y = local.Y }));
    }

    /// <summary>Adds the way to the driver's door to the list.</summary>
    public void GetNearestDriveTracePoints(Vector3 pos, List<Transform> list)
    {
        if (vehicleEnterPoints.Length > 0)
            GoRound(pos, vehicleEnterPoints[0], list);
    }

    /// <summary>Adds the way to the nearest passenger's door to the list.</summary>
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

    /// <summary>
    /// Adds the way to a door to the list: one or two corners of the vehicle if the door is on its other side, then the door.
    /// </summary>
    public void GoRound(Vector3 pos, Transform door, List<Transform> list)
    {
        var way = pos - door.Position;
        if (Vector3.Dot(way, door.Forward) > 0 && new Vector2(way.X, way.Z).Length() > AtTheDoor && NearestCorner(pos) is { } first)
        {
            list.Add(first);
            if (Vector3.Dot(first.Position - Transform.Position, door.Forward) > 0 && NearestCorner(first.Position, first) is { } second)
                list.Add(second);
        }
        list.Add(door);
    }

    Transform? NearestCorner(Vector3 place, Transform? except = null)
    {
        var config = VehiclePrefabConfig;
        Transform? nearest = null;
        foreach (var corner in (ReadOnlySpan<Transform?>)[config.BoundingBoxFrontLeft, config.BoundingBoxFrontRight,
            config.BoundingBoxRearLeft, config.BoundingBoxRearRight])
            if (corner != null && corner != except && (nearest == null
                || Vector3.DistanceSquared(corner.Position, place) < Vector3.DistanceSquared(nearest.Position, place)))
                nearest = corner;
        return nearest;
    }
}
