namespace City.Vehicles;

/// <summary>Makes the parts of a vehicle that isn't a car, each with a mesh and the object that shows it.</summary>
sealed class VehicleParts(IOutput output, string name)
{
    const string Folder = "City/Vehicles";

    readonly HashSet<string> drawn = [];

    /// <summary>Returns the object of a part. Parts that look the same share the mesh with the name <paramref name="mesh"/>.</summary>
    internal Node Shown(string part, Action<Shaper> draw, Vector3 place = default, Vector3 turn = default, string? mesh = null,
        bool isGlass = false)
    {
        var address = $"{Folder}/{name}/{mesh ?? part}.mesh";
        if (drawn.Add(address))
        {
            var shaper = new Shaper();
            draw(shaper);
            output.AddMesh(address, isGlass || part == "Far" ? shaper.ToMesh() : Occlusion.Bake(shaper.ToMesh(), reach: 0.3f));
        }
        var node = new Node(part, place, turn);
        return isGlass ? node.With("MeshRenderer", ("Mesh", address), ("Material", $"{Folder}/Pane.mat"), ("Shadows", "None"))
            : node.With("MeshRenderer", ("Mesh", address));
    }

    /// <summary>
    /// Adds the vehicle's components and writes the template. It must be called when all objects are below the root. Seats and entry points
    /// have the same order. All visible objects belong to the near level of detail, except for the one that is named "Far".
    /// </summary>
    internal void Finish(Node root, string type, float mass, float nearUntil, float farUntil, bool keepsUpright = false)
    {
        string[] shown = [.. root.PathsOf("MeshRenderer").Where(static path => path != "ContactShadow")];
        var far = shown.Single(static path => path.EndsWith("Far"));
        string[] near = [.. shown.Where(path => path != far)];
        string[] seats = [.. root.PathsOf("Seat")];
        var smoke = root.PathOf("Smoke");
        root.With("RigidBody", ("Mass", mass), ("IsKinematic", true), ("KeepsUpright", keepsUpright ? true : null),
            ("CenterOfMass", CenterOfMass), ("Inertia", Inertia));
        root.With("VehicleMonoConfigHolder",
            ("vehicleType", type), ("seats", seats), ("vehicleEnterPoints", seats.Select(static (_, i) => $"CarEnterPoints/Entry{i}")),
            ("lights", root.PathsOf("VehicleLight")), ("BodyColorrRenderers", near),
            ("BodyLods", new object[] { new { until = nearUntil, renderers = near }, new { until = farUntil, renderers = new[] { far } } }),
            ("contactShadow", root.PathOf("ContactShadow")), ("CargoAttachmentPoint", root.PathOf("Cargo")),
            ("CarSmokeHolderTransform", smoke), ("CarSmokeBlackTransform", smoke), ("SmallCarfireHolderTransform", smoke),
            ("BigCarfireHolderTransform", smoke), ("BoundingTrigger", "Collider/BoundingTrigger"),
            ("BoundingBoxFrontLeft", "Way/FrontLeft"), ("BoundingBoxFrontRight", "Way/FrontRight"),
            ("BoundingBoxRearLeft", "Way/RearLeft"), ("BoundingBoxRearRight", "Way/RearRight"),
            ("damageColliders", root.PathsOf("BoxCollider").Where(static path => path.StartsWith("Collider/Body"))),
            // Aircraft can also crash into the ground.
            ("wallLayerMask", type is "Aircraft" or "Helicopter" ? ~0 : CarTemplate.Walls));
        output.AddText($"Prefab/Vehicle/{name}.prefab", root.Write(), "template");
    }

    internal Vector3? CenterOfMass { get; init; }

    internal Vector3? Inertia { get; init; }
}
