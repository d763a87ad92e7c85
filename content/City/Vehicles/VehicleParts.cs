namespace City.Vehicles;

/// Makes the parts of a vehicle that isn't a car, each a mesh and the object that shows it.
sealed class VehicleParts(IOutput output, string name)
{
    const string Folder = "City/Vehicles";

    readonly HashSet<string> drawn = [];

    /// Parts that look alike name one mesh.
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

    /// After all objects hang below the root. Seats and entry points follow the same order. All that is seen belongs to the near level,
    /// but for one object that is named "Far".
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
            // What flies can hit the ground, too.
            ("wallLayerMask", type is "Aircraft" or "Helicopter" ? ~0 : CarTemplate.Walls));
        output.AddText($"Prefab/Vehicle/{name}.prefab", root.Write(), "template");
    }

    internal Vector3? CenterOfMass { get; init; }

    internal Vector3? Inertia { get; init; }
}
