/*
 * Builds the boat, the aeroplane and the helicopter as trees of nodes, each in a method of its
 * own. Such a method draws the parts through a VehicleParts, hangs them with seats, colliders and
 * markers under a root, adds the component that configures the craft, and hands the finished root
 * to Finish last. Components refer to other objects by their path from the root, written as plain
 * strings, so a renamed node needs the same change in the strings that point to it. Sticks for the
 * hands must be in the root before Sit runs, because it looks them up there.
 */
namespace City.Vehicles;

/// <summary>Makes the templates of the boat, the aeroplane and the helicopter.</summary>
sealed class CraftTemplates(IOutput output)
{
    /// <summary>
    /// Goes to the boat's boxes and the plane's wheels. Other solids pass no material, and their
    /// field is left out.
    /// </summary>
    const string Smooth = "PhysicsMaterial/Smooth.physicMaterial";

    /// <summary>
    /// Ridden adds these to its sets of models that players can use, so a new craft must be listed
    /// here as well as written.
    /// </summary>
    internal static readonly string[] Names = [Craft.Boat.Name, Craft.Plane.Name, Craft.Helicopter.Name];

    internal void Write()
    {
        // The three calls share only the output, so their order doesn't matter to the code here.
        WriteBoat();
        WritePlane();
        WriteHelicopter();
    }

    void WriteBoat()
    {
        // Scales inertia and engine forces too, so a change keeps the handling in proportion: the
        // inertia about y is 3.2 * 900 = 2880, and the forward factor 6.5 * 900 = 5850.
        const float mass = 900;
        var parts = new VehicleParts(output, Craft.Boat.Name)
            { CenterOfMass = new Vector3(0, 0.08f, -0.2f), Inertia = new Vector3(3, 3.2f, 0.8f) * mass };
        var root = new Node(Craft.Boat.Name) { Layer = "NpcCar" };
        // Created ahead of the tree because it goes under the motor, beside the screw, and not
        // directly under the root.
        var foam = new Node("Wake", new Vector3(0, -0.53f, -0.6f))
            .With("Particles", ("Material", "Effects/Puff.mat"), ("Rate", 0), ("Life", new[] { 1.6f, 3.2f }),
                ("Speed", new[] { 0.05f, 0.3f }),
                ("Spread", 90), ("Radius", 0.4f), ("Facing", "Ground"), ("StartSize", 0.9f), ("EndSize", 3.4f), ("StartColor", "#FFFFFFC0"),
                ("EndColor", "#EEF7FA00"))
            .With("BoatEngineEffectController", ("minEmitParticles", 8f), ("maxEmitParticles", 70f));
        // The screw is a child of the motor, yet its path is "Motor/Screw", because it is given
        // from the root and not from the motor that carries the component.
        root.Hold(
            parts.Shown("Hull", static shaper => Craft.DrawHull(shaper, Detail.Near)),
            parts.Shown("Far", static shaper => Craft.Boat.Draw(shaper, Detail.Middle)),
            parts.Shown("Motor", static shaper => Craft.DrawMotor(shaper, Detail.Near), Craft.Motor)
                .With("BoatEngine", ("throttleForceFactor", 6.5f * mass), ("throttleBackwardsFactor", 3f * mass), ("maxSteerAngle", 24f),
                    ("Propeller", "Motor/Screw"))
                .Hold(parts.Shown("Screw", Craft.DrawScrew, new Vector3(0, -0.74f, -0.31f)), foam),
            new Node("SteeringWheel", Craft.BoatWheel, new Vector3(Cabin.WheelAngle, 0, 0))
                .With("MeshRenderer", ("Mesh", "City/Vehicles/SteeringWheel.mesh"), ("Shadows", "None")),
            new Node("Smoke", new Vector3(0, 0.8f, -2.6f)));
        // The boat has no StickRight or StickLeft, so the lookup in Sit gives null and the
        // driver's seat gets no hand targets.
        Sit(root, "Standard", 1.9f, new(-.45f, -.15f, -.02f), new(.45f, -.15f, -.02f), new(-.42f, -.12f, -2.08f), new(.42f, -.12f, -2.08f));
        // The two solids overlap: the body ends at z = -0.4 + 2.4 = 2.0 and the bow begins at 2.4
        // - 0.55 = 1.85. Moving one alone can open a gap between them.
        root.Hold(new Node("Collider").Hold(
            Solid("Body", new Vector3(0, 0.18f, -0.4f), new Vector3(2f, 0.86f, 4.8f), Smooth),
            Solid("BodyBow", new Vector3(0, 0.4f, 2.4f), new Vector3(0.9f, 0.8f, 1.1f), Smooth),
            Trigger(new Vector3(0, 0.6f, 0), new Vector3(2.2f, 1.6f, 6))));
        root.Hold(VehicleNodes.Around(new Vector3(0, 0.6f, 0), new Vector3(2.2f, 1.4f, 6), shadowEdge: 0));
        root.With("FloatingObject", ("Draft", 0.32f));
        root.With("BoatConfigHolder", ("boatEngine", "Motor"), ("floatingObject", ""), ("SteeringWheel", "SteeringWheel"));
        parts.Finish(root, "Boat", mass, nearUntil: 40, farUntil: 300);
    }

    void WritePlane()
    {
        const float mass = 700;
        var parts = new VehicleParts(output, Craft.Plane.Name)
            { CenterOfMass = new Vector3(0, 1, 0.5f), Inertia = new Vector3(4, 6, 3) * mass };
        var root = new Node(Craft.Plane.Name) { Layer = "NpcCar" };
        // Both ailerons use one mesh and differ only in the sign of X. The seat is built by hand
        // because Sit doesn't suit it: at X = 0 the side would be 0, which puts the entry on the
        // centre line without a turn, and Sit looks for sticks, not yokes.
        root.Hold(
            parts.Shown("Hull", static shaper => Craft.DrawPlaneHull(shaper, Detail.Near, isOpen: true)),
            parts.Shown("Glass", Craft.DrawPlaneGlass, isGlass: true),
            parts.Shown("Far", static shaper => Craft.Plane.Draw(shaper, Detail.Near)),
            parts.Shown("Propeller", Craft.DrawPropeller, Craft.Propeller), parts.Shown("Elevator", Craft.DrawElevator, Craft.Elevator),
            parts.Shown("Rudder", Craft.DrawRudder, Craft.Rudder),
            parts.Shown("AileronRight", Craft.DrawAileron, Craft.Aileron, mesh: "Aileron"),
            parts.Shown("AileronLeft", Craft.DrawAileron, Craft.Aileron with { X = -Craft.Aileron.X }, mesh: "Aileron"),
            new Node("YokeRight", new Vector3(.14f, 1.37f, .42f)), new Node("YokeLeft", new Vector3(-.14f, 1.37f, .42f)),
            new Node("Smoke", new Vector3(0, 1.5f, 2.2f)), Exhaust(new Vector3(0.3f, 0.85f, 1.7f)),
            new Node("Seat0", new Vector3(0, .60f, .05f)).With("Seat", ("seatHeight", "Low"), ("HandleRightIKTarget", "YokeRight"),
                ("HandleLeftIKTarget", "YokeLeft")),
            new Node("CarEnterPoints").Hold(new Node("Entry0", new Vector3(-1.5f, 0, 1.2f), new Vector3(0, 90, 0))));
        // The main wheels touch y = 0, while the nose wheel reaches down to 0.07 - 0.2 = -0.13,
        // 1.9 m further forward. On level ground the plane thus stands with its nose about 4
        // degrees up.
        root.Hold(new Node("Collider").Hold(
            Solid("Body", new Vector3(0, 1.3f, -.95f), new Vector3(.9f, 1, 7.1f)),
            Solid("BodyWing", new Vector3(0, 2.05f, .3f), new Vector3(10.6f, .16f, 1.5f)),
            Wheel("Nose", new Vector3(0, .07f, 2)), Wheel("Left", new Vector3(-1.1f, .2f, .1f)),
            Wheel("Right", new Vector3(1.1f, .2f, .1f)),
            Trigger(new Vector3(0, 1.2f, -.9f), new Vector3(6, 2.4f, 7.6f))));
        // Only 2.2 wide, against 6 for the trigger and 10.6 for the wing's box, so the wings reach
        // far beyond it.
        root.Hold(VehicleNodes.Around(new Vector3(0, 1.2f, -.9f), new Vector3(2.2f, 2.4f, 7.6f)));
        // The moving parts hang directly under the root, so their names alone are their paths.
        root.With("AircraftConfigHolder", ("thrustFactor", 1.3f), ("restAngle", 4f), ("angularDrag", 2.6f),
            ("pitchFactor", 2.6f), ("rollFactor", 3f), ("yawFactor", 1.6f), ("turbIntensity", 3f), ("maxAltitude", 2000f),
            ("Propeller", "Propeller"), ("Rudder", "Rudder"), ("Elevator", "Elevator"),
            ("LeftAileron", "AileronLeft"), ("RightAileron", "AileronRight"));
        parts.Finish(root, "Aircraft", mass, nearUntil: 60, farUntil: 1200);

        // A fixed sphere that slides on its smooth material; nothing here makes it roll.
        static Node Wheel(string name, Vector3 place) => new Node(name, place)
            .With("SphereCollider", ("Radius", .2f), ("Material", Smooth));
    }

    void WriteHelicopter()
    {
        const float mass = 800;
        var parts = new VehicleParts(output, Craft.Helicopter.Name)
            { CenterOfMass = new Vector3(0, 1, 0), Inertia = new Vector3(4, 5, 2) * mass };
        var root = new Node(Craft.Helicopter.Name) { Layer = "NpcCar" };
        // Holds the two sticks now, so that Sit finds them below.
        root.Hold(
            parts.Shown("Hull", static shaper => Craft.DrawCabin(shaper, Detail.Near, isOpen: true)),
            parts.Shown("Glass", Craft.DrawCabinGlass, isGlass: true),
            parts.Shown("Far", static shaper => Craft.Helicopter.Draw(shaper, Detail.Near)),
            parts.Shown("MainRotor", Craft.DrawRotor, Craft.Mast), parts.Shown("TailRotor", Craft.DrawTailRotor, Craft.Tail),
            new Node("StickRight", new Vector3(-.34f, 1.15f, .43f)), new Node("StickLeft", new Vector3(-.62f, .98f, .30f)),
            new Node("Smoke", new Vector3(0, 2.1f, -.8f)), Exhaust(new Vector3(0, 2.0f, -1.0f)));
        // Both seats get an entry 1.5 m out, clear of the skids, which end at 0.85 + 0.06 = 0.91.
        Sit(root, "Standard", 1.5f, new(-.36f, .38f, .1f), new(.36f, .38f, .1f));
        // The skids reach down to y = 0.01 and the body only to 0.6, so the helicopter stands on
        // its skids.
        root.Hold(new Node("Collider").Hold(
            Solid("Body", new Vector3(0, 1.3f, .4f), new Vector3(1.4f, 1.4f, 2.6f)),
            Solid("BodyTail", new Vector3(0, 1.75f, -3.2f), new Vector3(.3f, .4f, 3.4f)),
            Solid("SkidLeft", new Vector3(-.85f, .06f, 0), new Vector3(.12f, .1f, 3)),
            Solid("SkidRight", new Vector3(.85f, .06f, 0), new Vector3(.12f, .1f, 3)),
            Trigger(new Vector3(0, 1.1f, -.6f), new Vector3(3, 2.2f, 5.4f))));
        root.Hold(VehicleNodes.Around(new Vector3(0, 1.1f, -.6f), new Vector3(2.2f, 2.2f, 5.4f)));
        root.With("HelicopterConfigHolder", ("MainRotor", "MainRotor"), ("TailRotor", "TailRotor"));
        parts.Finish(root, "Helicopter", mass, nearUntil: 60, farUntil: 1200);
    }

    /// <summary>
    /// Adds the seats: the driver's first, then the one to the right, then those behind. <paramref name="beside"/> is the distance in
    /// metres to the side at which people stand before getting in.
    /// </summary>
    static void Sit(Node root, string height, float beside, params Vector3[] seats)
    {
        // Gathers the entries while the seats go straight into the root. Seat and entry of one
        // person share a number.
        var entries = new Node("CarEnterPoints");
        for (var i = 0; i < seats.Length; i++)
        {
            // -1 on the left, 1 on the right. A seat needs an X other than 0, or its entry would
            // lie on the centre line.
            var side = MathF.Sign(seats[i].X);
            // Only the driver reaches for controls. With drops null values, so other seats lack
            // these fields altogether.
            root.Hold(new Node($"Seat{i}", seats[i]).With("Seat", ("seatHeight", height),
                ("HandleRightIKTarget", i == 0 ? root.PathOf("StickRight") : null),
                ("HandleLeftIKTarget", i == 0 ? root.PathOf("StickLeft") : null)));
            // Turned to face the craft: a seat at X = -0.45 with 1.9 beside gives an entry at X =
            // -1.9 turned by 90 degrees, and one on the right is turned by -90.
            entries.Hold(new Node($"Entry{i}", new Vector3(side * beside, 0, seats[i].Z), new Vector3(0, -side * 90, 0)));
        }
        root.Hold(entries);
    }

    /// <summary>Returns the thin smoke of an exhaust, which the wind carries away.</summary>
    static Node Exhaust(Vector3 place) => new Node("Exhaust", place, new Vector3(0, 180, 0))
        .With("Particles", ("Material", "Effects/Puff.mat"), ("Rate", 0), ("Life", new[] { 0.4f, 0.8f }),
            ("Speed", new[] { 2f, 4f }), ("Spread", 8),
            ("StartSize", 0.12f), ("EndSize", 0.6f), ("StartColor", "#B8B4AC40"), ("EndColor", "#C8C4BC00"))
        .With("AircraftEngineEffectController", ("minEmitParticles", 3f), ("maxEmitParticles", 22f));

    static Node Solid(string name, Vector3 center, Vector3 size, string? material = null) =>
        new Node(name).With("BoxCollider", ("Center", center), ("Size", size), ("Material", material));

    /// <summary>
    /// A child of its own, separate from the solids, since its box is marked as a trigger and must
    /// not block anything.
    /// </summary>
    static Node Trigger(Vector3 center, Vector3 size) =>
        new Node("BoundingTrigger").With("BoxCollider", ("IsTrigger", true), ("Center", center), ("Size", size));
}
