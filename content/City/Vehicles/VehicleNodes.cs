namespace City.Vehicles;

/// <summary>
/// Makes the objects that all vehicles have around them and that the game finds by name: the shadow, the path around the vehicle, the area
/// in which players can use it, the windows for the camera, and places for people who find no room at a door.
/// </summary>
static class VehicleNodes
{
    /// <summary>Distance in metres between the vehicle and the path around it.</summary>
    const float WayEdge = 0.25f;

    internal static IEnumerable<Node> Around(Vector3 middle, Vector3 size, float shadowEdge = 0.24f)
    {
        if (shadowEdge > 0)
            yield return new Node("ContactShadow", new Vector3(0, 0, middle.Z)) { Size = new Vector3(size.X + shadowEdge * 2, 1, size.Z
                + shadowEdge * 2) }
                .With("MeshRenderer", ("Mesh", "City/Cars/Shadow.asset"), ("Material", "City/Cars/Shadow.mat"), ("Shadows", "None"));
        yield return new Node("Way").Hold(new[] { ("FrontLeft", -1, 1), ("FrontRight", 1, 1), ("RearLeft", -1, -1), ("RearRight", 1, -1) }
            .Select(corner => new Node(corner.Item1, middle + new Vector3(corner.Item2 * (size.X / 2 + WayEdge), 0,
                corner.Item3 * (size.Z / 2 + WayEdge)))));
        yield return new Node("InteractArea") { Tag = "VehicleInteractArea" }
            .With("BoxCollider", ("IsTrigger", true), ("Center", middle), ("Size", size + new Vector3(3, 1, 3)));
        yield return new Node("Cover") { Layer = "Cover" }.With("BoxCollider", ("IsTrigger", true), ("Center", middle), ("Size", size));
        yield return new Node("Teleportpoints") { Layer = "Teleportpoints" }.Hold(
            new Node("Left", new Vector3(-size.X / 2 - 0.7f, 0, 0), new Vector3(0, -90, 0)),
            new Node("Right", new Vector3(size.X / 2 + 0.7f, 0, 0), new Vector3(0, 90, 0)),
            new Node("Behind", new Vector3(0, 0, middle.Z - size.Z / 2 - 0.8f), new Vector3(0, 180, 0)),
            new Node("Ahead", new Vector3(0, 0, middle.Z + size.Z / 2 + 0.8f)));
    }
}
