/*
 * Builds the trailer's tree of nodes from the meshes that Trailer draws. Write makes the root,
 * adds the meshes, wheels, colliders and joint, and only then passes the root to Finish.
 * Components refer to other nodes by name, so renaming a node means changing those strings too.
 * Many places repeat numbers from Trailer and have to move with them.
 */
namespace City.Vehicles;

static class TrailerTemplate
{
    const float Mass = 420, Travel = 0.16f, Rest = 0.5f, Gravity = 9.81f;

    internal static void Write(IOutput output)
    {
        // The centre of mass is 0.12 m in front of the axle, so a small share of the weight
        // presses on the coupling.
        var parts = new VehicleParts(output, Trailer.Prop.Name)
            { CenterOfMass = new Vector3(0, 0.5f, Trailer.Axle + 0.12f), Inertia = new Vector3(1.1f, 1.3f, 0.5f) * Mass };
        var root = new Node(Trailer.Prop.Name) { Layer = "NpcCar" };
        // The far mesh already contains the wheels and the leg, but not the crates.
        root.Hold(
            parts.Shown("Bed", static shaper => Trailer.DrawBed(shaper, Detail.Near)),
            parts.Shown("Far", static shaper => Trailer.Prop.Draw(shaper, Detail.Middle)),
            new Node("Load", Trailer.Bed).Hold(parts.Shown("Crates", Trailer.DrawCrates)),
            parts.Shown("Leg", Trailer.DrawLeg)
                .With("BoxCollider", ("Center", new Vector3(0.14f, 0.06f, -0.5f)), ("Size", new Vector3(0.1f, 0.12f, 0.14f))),
            new Node("Smoke", new Vector3(0, 0.9f, Trailer.Axle)));
        // The wheel's node is at 0.34 + 0.16 * 0.5 = 0.42 m. Each spring gets 420 * 9.81 / 2 /
        // 0.08, about 25750 N/m, so it carries half the weight when pressed in by 0.08 m, which
        // puts the axle at the drawn 0.34 m.
        foreach (var (name, side) in new[] { ("Left", -1), ("Right", 1) })
            root.Hold(
                new Node($"Wheel{name}", new Vector3(side * Trailer.Track, Trailer.Wheel + Travel * (1 - Rest), Trailer.Axle))
                    .With("Wheel", ("Radius", Trailer.Wheel), ("SuspensionDistance", Travel), ("SpringTarget", Rest),
                        ("SpringStiffness", Mass * Gravity / 2 / (Travel * Rest)), ("SpringDamper", Mass * 4f), ("Mass", 20f)),
                new Node($"Shown{name}", new Vector3(side * Trailer.Track, Trailer.Wheel, Trailer.Axle)).Hold(
                    new Node("Tyre", new Vector3(-side * 0.11f, 0, 0), new Vector3(0, side > 0 ? 0 : 180, 0))
                        .With("MeshRenderer", ("Mesh", "City/Cars/Wheel.0.asset"))),
                new Node($"Brake{name}", new Vector3(side * 0.63f, 0.51f, -4.08f)).With("VehicleLight", ("lightType", "BrakeLight"),
                    ("partType", "None"), ("slot", LampSlots.Of(isFront: false, isRight: side > 0))));
        root.Hold(new Node("CarEnterPoints"), new Node("Collider").Hold(
            new Node("Body").With("BoxCollider", ("Center", new Vector3(0, 0.76f, -2.65f)), ("Size", new Vector3(1.6f, 0.34f, 2.9f))),
            new Node("BodyBar").With("BoxCollider", ("Center", new Vector3(0, 0.5f, -0.75f)), ("Size", new Vector3(0.4f, 0.1f, 1.1f))),
            new Node("BoundingTrigger")
                .With("BoxCollider", ("IsTrigger", true), ("Center", new Vector3(0, 0.6f, -2.1f)), ("Size", new Vector3(2, 1.2f, 4.2f)))));
        root.Hold(VehicleNodes.Around(new Vector3(0, 0.6f, -2.65f), new Vector3(1.8f, 1.2f, 2.9f), shadowEdge: 0));
        root.With("LimbJoint", ("Axis", Vector3.UnitZ), ("SwingAxis", Vector3.UnitY), ("LowTwist", -35f), ("HighTwist", 35f),
            ("Swing1", 85f), ("Swing2", 40f));
        root.With("TruckTrailer", ("wheels", new[] { "WheelLeft", "WheelRight" }), ("wheelModels", new[] { "ShownLeft", "ShownRight" }),
            ("legs", "Leg"));
        parts.Finish(root, "Trailer", Mass, nearUntil: 35, farUntil: 220);
    }
}
