/*
 * Turns the numbers and drawing methods of a TwoWheeler into a tree of nodes and passes it to
 * VehicleParts. Write builds the skeleton and the colliders, fills the lean pivot from MakeBody,
 * and lets AddRide attach the riding component before Finish takes the root. AddRide and the seats
 * find nodes by path, so the paths and the node names have to change together. Whether the vehicle
 * has a crank decides between bicycle and motorcycle throughout.
 */
namespace City.Vehicles;

/// <summary>
/// Makes the template of a two-wheeler. Its rigid body stays upright. Below it are the pivots that follow the ground, lift the front wheel
/// and lean, and below these all visible parts and the seats.
/// </summary>
sealed class TwoWheelerTemplate(IOutput output, TwoWheeler bike)
{
    const float Gravity = 9.81f, Spring = 100, Stick = 0.2f;

    /// <summary>Height in metres of the saddle for which riders are animated.</summary>
    const float Cushion = 0.84f;

    /// <summary>
    /// These paths start below the root and have to match the nesting built in Write and MakeBody.
    /// </summary>
    const string Pivots = "Rotator/Wheelie/Lean", Handlebar = $"{Pivots}/Head/Steering/Fork";

    /// <summary>Offset from a footrest to the ankle of the foot on it.</summary>
    static readonly Vector3 ankle = new(0, 0.095f, -0.09f);

    /// <summary>Offset from a grip to the wrist.</summary>
    static readonly Vector3 wrist = new(0, 0.035f, -0.085f);

    /// <summary>
    /// One name for each seat, so a vehicle can have two seats at most.
    /// </summary>
    static readonly string[] corners = ["FL", "FR"];

    readonly VehicleParts parts = new(output, bike.Name);
    /// <summary>
    /// The rider is at index 0 and the pillion, if there is one, at index 1. Entries, footrests and
    /// seat nodes share this order.
    /// </summary>
    readonly Vector3[] seats = bike.Pillion is { } pillion ? [bike.Saddle, pillion] : [bike.Saddle];

    internal void Write()
    {
        var root = new Node(bike.Name) { Layer = "NpcCar" };
        // Wheelie is on the ground below the rear axle, so the vehicle tips up around that point.
        // Lean moves back by the same distance, which lets everything below it use the vehicle's
        // own coordinates: for the motorbike, -0.68 and then 0.68.
        root.Hold(new Node("Rotator").Hold(new Node("Wheelie", new Vector3(0, 0, bike.Rear))
            .Hold(new Node("Lean", new Vector3(0, 0, -bike.Rear)).Hold([.. MakeBody()]))));
        // The share taken off the wheel's radius is 2 * 9.81 / (100 * 0.8), about 0.245. With a
        // radius of 0.31 m the node is therefore at about 0.234 m.
        foreach (var (name, z) in new[] { ("FrontWheelParent", bike.Front), ("RearWheelParent", bike.Rear) })
            root.Hold(new Node(name, new Vector3(0, bike.Wheel * (1 - 2 * Gravity / (Spring * (1 - Stick))), z)));
        // Entry 0 is on the left, at x = -0.72 and turned by 90 degrees; entry 1 is on the right,
        // at x = 0.72 and turned by -90.
        root.Hold(new Node("CarEnterPoints").Hold(seats.Select((seat, i) =>
            new Node($"Entry{i}", new Vector3((i * 2 - 1) * 0.72f, 0, seat.Z - 0.05f), new Vector3(0, 90 - 180 * i, 0)))));
        var length = bike.Front - bike.Rear + 2 * bike.Wheel;
        var middle = new Vector3(0, 0.55f, (bike.Front + bike.Rear) / 2);
        root.Hold(new Node("Collider").Hold(
            new Node("Body").With("BoxCollider", ("Center", new Vector3(0, 0.68f, middle.Z)),
                ("Size", new Vector3(0.34f, 0.56f, length - 0.1f))),
            Support("FrontSupport", bike.Front), Support("RearSupport", bike.Rear),
            new Node("BoundingTrigger")
                .With("BoxCollider", ("IsTrigger", true), ("Center", middle), ("Size", new Vector3(0.7f, 1.1f, length)))));
        root.Hold(VehicleNodes.Around(middle, new Vector3(0.34f, 1.1f, length), shadowEdge: 0.08f));
        AddRide(root);
        parts.Finish(root, bike.Crank == null ? "Motorcycle" : "Bicycle", bike.Mass, nearUntil: 16, farUntil: 90, keepsUpright: true);

        // The box is centred at axle height and is two radii high, so it reaches from the ground
        // to the top of the wheel.
        Node Support(string name, float z) => new Node(name, new Vector3(0, bike.Wheel, z))
            .With("BoxCollider", ("Size", new Vector3(0.3f, bike.Wheel * 2, bike.Wheel)));
    }

    void AddRide(Node root)
    {
        (string, object?)[] ride =
        [
            ("Rotator", "Rotator"), ("WheelieTransform", "Rotator/Wheelie"), ("LeanTransform", Pivots),
            ("BikeSteering", $"{Pivots}/Head/Steering"), ("FrontWheelParent", "FrontWheelParent"), ("RearWheelParent", "RearWheelParent"),
            ("FrontWheel", $"{Handlebar}/FrontWheel"), ("RearWheel", $"{Pivots}/RearWheel"),
            ("frontWheelSupport", "Collider/FrontSupport"), ("rearWheelSupport", "Collider/RearSupport"),
            ("FrontWheelRadius", bike.Wheel), ("RearWheelRadius", bike.Wheel),
            ("maxSpeed", bike.TopSpeed), ("acceleration", bike.Acceleration), ("maxTurnAngle", bike.Lock),
            ("deceleration", bike.Crank == null ? 9f : 6f), ("handBrakeDeceleration", 6f), ("reverseAcceleration", 2f),
            ("gearSpeeds", bike.Gears),
        ];
        if (bike.Suspension is { } suspension)
            root.With("SuspensionHolder", ("Slider", $"{Handlebar}/Slider"), ("Arm", $"{Pivots}/SwingArm"), ("Spring", $"{Pivots}/Spring"),
                ("springFoot", suspension.SpringFoot), ("rake", bike.Rake));
        // The jump forces scale with the mass: 85 kg gives 136 and 323, and a charge speed of 680.
        if (bike.Crank == null)
            root.With("MotorcycleConfigHolder", ride);
        else
            root.With("BicycleConfigHolder", [.. ride, ("bikeCrank", $"{Pivots}/Crank"), ("rollingResistance", 0.35f),
                ("BicycleWheeliethreshold", 15f), ("jumpForceMin", bike.Mass * 1.6f), ("jumpForceMax", bike.Mass * 3.8f),
                ("jumpChargeSpeed", bike.Mass * 8f)]);
    }

    /// <summary>
    /// All places here are in the vehicle's coordinates, because the offsets of Wheelie and Lean
    /// cancel out.
    /// </summary>
    IEnumerable<Node> MakeBody()
    {
        yield return parts.Shown("Frame", shaper => bike.Body(shaper, Detail.Near, true));
        // The far mesh is the whole parked vehicle in one piece, so its wheels and fork can't move
        // separately.
        yield return parts.Shown("Far", shaper => bike.Draw(shaper, Detail.Middle));
        // The wheel is drawn around the origin and placed by its node, so turning the node spins
        // it around its axle.
        yield return parts.Shown("RearWheel", DrawWheel, new Vector3(0, bike.Wheel, bike.Rear));
        if (bike.Suspension is { } suspension)
        {
            yield return parts.Shown("SwingArm", suspension.DrawArm, suspension.Pivot);
            // The mesh runs along z from the upper end, and the node turns it down. For the
            // motorbike the angle is atan2(0.32, -0.16), about 117 degrees, as the lower end is
            // further back.
            yield return parts.Shown("Spring", shaper => suspension.DrawSpring(shaper, Detail.Near), suspension.SpringTop,
                new Vector3(suspension.SpringTurn, 0, 0));
        }
        // The fork is drawn in the space of the whole vehicle, so its object undoes the place and the angle of the steering axis.
        var back = Vector3.Transform(-bike.Head, Quaternion.Conjugate(Angles.ToRotation(new Vector3(-bike.Rake, 0, 0))));
        // At rest the turns by -Rake and Rake cancel out, and so do the places, so the children of
        // Fork also use the vehicle's coordinates. A turn of Steering between them swings all of
        // these around the leaning axis. The front wheel shares the mesh of the rear one, as both
        // have the same size.
        yield return new Node("Head", bike.Head, new Vector3(-bike.Rake, 0, 0)).Hold(new Node("Steering")
            .Hold(parts.Shown("Fork", shaper => bike.Fork(shaper, Detail.Near, true), back, new Vector3(bike.Rake, 0, 0))
                .Hold([.. bike.Suspension is { } fork ? [parts.Shown("Slider", shaper => fork.Slider(shaper, Detail.Near))]
                    : Array.Empty<Node>(),
                    parts.Shown("FrontWheel", DrawWheel, new Vector3(0, bike.Wheel, bike.Front), mesh: "RearWheel"),
                    Hold("HandleRight", bike.Grip + wrist), Hold("HandleLeft", Across(bike.Grip + wrist)),
                    Lamp("HeadLight", "LightFL", LampSlots.HeadLeft, new Vector3(0, bike.Head.Y, bike.Front), 0)])));
        yield return Lamp("BrakeLight", "LightRL", LampSlots.RearLeft, new Vector3(0, 0.8f, bike.Rear - 0.2f), 180);
        yield return new Node("Smoke", new Vector3(0, 0.6f, 0));
        if (bike.Rack is { } rack)
            yield return new Node("Cargo", rack);
        // The pedals are children of the crank and carry the ankle targets, so the rider's feet
        // follow as it turns.
        if (bike.Crank is { } crank)
            yield return parts.Shown("Crank", shaper => TwoWheelers.DrawCrank(shaper, Detail.Near, default), crank)
                .With("BikeCrank", ("CrankRoot", $"{Pivots}/Crank"), ("RightPedal", $"{Pivots}/Crank/PedalRight"),
                    ("LeftPedal", $"{Pivots}/Crank/PedalLeft"))
                .Hold(Pedal("PedalRight", 1), Pedal("PedalLeft", -1));
        else
            for (var i = 0; i < seats.Length; i++)
            {
                // Without a crank, a vehicle with a Pillion also needs a PillionFoot, or Value
                // throws.
                var foot = (i == 0 ? bike.Foot : bike.PillionFoot!.Value) + ankle;
                yield return Hold($"Peg{i}Right", foot);
                yield return Hold($"Peg{i}Left", Across(foot));
            }
        // The node is lower than the saddle by the height used in the animations: a saddle at 0.93
        // m puts it at 0.09 m. Only the rider gets targets for the hands.
        for (var i = 0; i < seats.Length; i++)
            yield return new Node($"Seat{corners[i]}", seats[i] with { Y = seats[i].Y - Cushion }).With("Seat", ("seatHeight", "Saddle"),
                ("RightPedalIKTarget", Foot(i, "Right")), ("LeftPedalIKTarget", Foot(i, "Left")),
                ("HandleRightIKTarget", i == 0 ? $"{Handlebar}/HandleRight" : null),
                ("HandleLeftIKTarget", i == 0 ? $"{Handlebar}/HandleLeft" : null));

        // Returns the path of the peg or of the pedal's ankle, depending on which of them MakeBody
        // has made.
        string Foot(int seat, string side) => $"{Pivots}/" + (bike.Crank == null ? $"Peg{seat}{side}" : $"Crank/Pedal{side}/Ankle");

        Node Pedal(string name, int side) =>
            parts.Shown(name, shaper => TwoWheelers.DrawPedal(shaper, default), TwoWheelers.PedalAt(side), mesh: "Pedal")
            .Hold(Hold("Ankle", ankle));

        static Node Hold(string name, Vector3 place) => new(name, place);

        static Node Lamp(string name, string part, byte slot, Vector3 place, float turn)
        {
            var lamp = new Node(name, place, new Vector3(0, turn, 0))
                .With("VehicleLight", ("lightType", name), ("partType", part), ("slot", slot));
            // Only a lamp that isn't turned, which is the headlight, also casts light.
            return turn != 0 ? lamp : lamp.With("Lamp", ("Color", "#FFF0D0"), ("Strength", 0.6f), ("Range", 30), ("Angle", 70));
        }
    }

    static Vector3 Across(Vector3 place) => place with { X = -place.X };

    void DrawWheel(Shaper shaper) => TwoWheelers.DrawWheel(shaper, Detail.Near, default, bike.Wheel, bike.Tyre);
}
