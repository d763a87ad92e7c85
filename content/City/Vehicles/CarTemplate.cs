/*
 * Turns a driven car's measures into meshes and two templates, one for dealers and one for the
 * game. Write is the entry point: CarBody.Make gives the parts, whose keys decide which meshes and
 * body nodes are written, and the other methods build a tree of nodes under one root. AddSetup
 * ties the tree together by naming nodes as path strings, so a node that is renamed or moved here
 * needs the same change there. Seats, doors and wheels share one index, in the order of the
 * corners. Positions are in metres, and those of child nodes are relative to their parent.
 */
namespace City.Vehicles;

/// <summary>
/// Makes the template of a drivable car. The game looks for some of its objects by name, and expects others in the order of the seats.
/// </summary>
sealed class CarTemplate(IOutput output, DrivenCar car)
{
    const string Folder = "City/Vehicles";

    /// <summary>Distance in metres that a wheel can move up and down.</summary>
    const float Travel = 0.2f;

    /// <summary>Position of a wheel at rest, between fully out (0) and fully in (1).</summary>
    const float Rest = 0.5f;

    /// <summary>
    /// Turns the mass of the car into the weight that its springs must bear at rest.
    /// </summary>
    const float Gravity = 9.81f;

    /// <summary>
    /// Must equal the number of letters that MakePlate puts on a bumper, because AddSetup and
    /// MakePlate build the paths of the signs, 0 to 5, from this number and not from the text.
    /// </summary>
    const int PlateSigns = 6;

    /// <summary>Distance in metres from the rear bumper to the ball on which a trailer hangs.</summary>
    const float HitchLength = 0.28f;

    /// <summary>Damage that a part bears until it falls off. Hitting a wall at 60 km/h takes a third of it.</summary>
    const int Strength = 30;

    /// <summary>
    /// Layers that count as obstacles in a crash: all but "Grounds" and "Bridges", since landing after a jump is no crash.
    /// </summary>
    internal const int Walls = ~(1 << 6 | 1 << 7);

    /// <summary>Offset in metres from a seat to the place where people stand to get in.</summary>
    static readonly Vector2 entry = new(1.15f, -0.35f);

    /// <summary>
    /// The index is also the offset from CarPart.DoorFL and CarPart.PaneFL, so the order must
    /// follow the enum. Even numbers are left, odd ones right; 0 and 1 are in front. A car with one
    /// row of seats uses the first two for its doors and all four for its wheels.
    /// </summary>
    static readonly string[] corners = ["FL", "FR", "RL", "RR"];

    /// <summary>
    /// Whole-car meshes for greater distances. Up close the car is drawn from its separate parts,
    /// so Near is not here. The names serve as file names, as node names and as entries in
    /// AddSetup.
    /// </summary>
    static readonly (string Name, Detail Detail)[] levels = [("Middle", Detail.Middle), ("Far", Detail.Far), ("Last", Detail.Last)];

    /// <summary>
    /// MakeLamps takes the side from the end of Name and the direction from Type, so both texts
    /// decide where a lamp stands.
    /// </summary>
    static readonly (string Name, string Type, string Part, byte Slot)[] lamps =
    [
        ("HeadLeft", "HeadLight", "LightFL", LampSlots.HeadLeft), ("HeadRight", "HeadLight", "LightFR", LampSlots.HeadRight),
        ("BrakeLeft", "BrakeLight", "LightRL", LampSlots.RearLeft), ("BrakeRight", "BrakeLight", "LightRR", LampSlots.RearRight),
        ("Reverse", "ReverseLight", "None", LampSlots.Reverse),
    ];

    readonly CarShape shape = car.Shape;

    /// <summary>True for vehicles that pull trailers.</summary>
    bool HasHitch => shape.Name is "Pickup" or "Van";

    /// <summary>
    /// Each row has a left and a right seat: the saloon's two rows give 4, the pickup's one gives
    /// 2. More than two rows would run past the end of the corners.
    /// </summary>
    int SeatCount => shape.Rows.Length * 2;

    internal void Write()
    {
        // Made first, because the meshes, the dealer's template and the list of renderers all
        // depend on which parts this shape has.
        var parts = CarBody.Make(shape);
        foreach (var (part, mesh) in parts)
        {
            output.AddMesh(MeshOf(part), mesh);
            // The range leaves out the body, which has no dented form, and the panes, which follow
            // DoorRR in the enum. What remains is the bonnet, boot, bumpers and doors, the parts
            // for which WholeAndDented refers to a dented mesh.
            if (part is > CarPart.Body and <= CarPart.DoorRR)
                output.AddMesh(DentedOf(part), Dents.Of(mesh));
        }
        // A shape with a Coach is drawn by MakeVan, whatever its name, so a second kind of coach
        // would need a case of its own.
        foreach (var (name, detail) in levels)
            output.AddMesh($"{Folder}/{shape.Name}/{name}.mesh", LampSlots.Switch(shape.Coach == null
                ? CarModel.Make(shape, detail, drives: true, hasOwnRoof: true)
                : CoachModel.MakeVan(detail, drives: true)));
        output.AddText($"{Folder}/{shape.Name}/Shown.prefab", MakeShown(parts.Keys).Write(), "template");
        var root = new Node(shape.Name) { Layer = "NpcCar" };
        AddSetup(root, parts.Keys);
        // Only the body and the panes it carries hang directly on the root. Doors, their panes and
        // the loose parts are added below by their own methods and would be drawn twice if they
        // were included here. PaneFL, for example, has DoorFL as its holder and is skipped.
        root.Hold(parts.Keys.Where(static part => part == CarPart.Body || part.IsPane() && part.Holder() == CarPart.Body).Select(Shown));
        root.Hold(MakeSteeringWheel());
        // Rear is negative, so subtracting the length puts the ball behind the car: at -2.55 -
        // 0.28 = -2.83 for the pickup.
        if (HasHitch)
            root.Hold(new Node("Hitch", new Vector3(0, 0, shape.Rear - HitchLength))
                .With("MeshRenderer", ("Mesh", $"{Folder}/Hitch.mesh"), ("Shadows", "None")));
        root.Hold(levels.Select(level => new Node(level.Name).With("MeshRenderer", ("Mesh", $"{Folder}/{shape.Name}/{level.Name}.mesh"))));
        root.Hold(Enumerable.Range(0, SeatCount).Select(MakeSeat));
        root.Hold(Enumerable.Range(0, SeatCount).Select(MakeDoor));
        root.Hold(new Node("CarEnterPoints").Hold(Enumerable.Range(0, SeatCount).Select(MakeEntry)));
        // The bonnet opens through negative angles and the boot lid through positive ones, because
        // one reaches forward from its hinge and the other backward. Bumpers swing about the z
        // axis instead, so they hang down on one side.
        root.Hold(
            MakeLoose(CarPart.Bonnet, "Hood", Vector3.UnitX, -62, 0, -4, sail: -1), MakeBoot(),
            MakeLoose(CarPart.FrontBumper, "BumperF", Vector3.UnitZ, -13, 0, -9), MakeLoose(CarPart.RearBumper, "BumperR", Vector3.UnitZ,
                -13, 0, -9));
        root.Hold(new Node("Wheels").Hold(Enumerable.Range(0, 4).SelectMany(MakeWheel)));
        root.Hold([MakeSolids(), MakeLamps(), MakeExhaust(), .. MakeAround()]);
        // The slot sits above the middle of the roof. Shapes with a Coach get none.
        if (shape.Coach == null)
            root.Hold(FittedModels.SlotOf("Ornamental", new Vector3(0, shape.Height, (shape.Roof.X + shape.Roof.Y) / 2)));
        output.AddText($"Prefab/Vehicle/{shape.Name}.prefab", root.Write(), "template");
    }

    /// <summary>
    /// Draws the trailer hitch: a bar below the bumper with a ball on its end. The origin is on the ground below the ball.
    /// </summary>
    internal static void DrawHitch(Shaper s) => s.With(0x23272E, SurfaceKind.Metal)
        .Box(new Vector3(0, 0.36f, HitchLength / 2 + 0.05f), new Vector3(0.07f, 0.06f, HitchLength + 0.2f))
        .With(0xC9CED6, SurfaceKind.Metal).Lathe(new Vector3(0, 0.38f, 0), 8, (0.02f, 0), (0.02f, 0.04f), (0.035f, 0.07f), (0, 0.1f));

    /// <summary>Makes the car as dealers show it: only what is seen of it up close.</summary>
    Node MakeShown(IEnumerable<CarPart> parts) => new Node(shape.Name)
        .Hold(parts.Select(part => Look(new Node(part.ToString(), CarBody.PivotOf(shape, part)), part)))
        .Hold(MakeSteeringWheel()).Hold(Enumerable.Range(0, corners.Length).Select(corner => MakeWheelModel(corner, "Near")))
        .Hold(new[] { shape.Front, shape.Rear }.Select(end =>
            MakePlate(end, 0, shape.Sill + Trimmings.PlateHeight, "MOTORS", static sign => sign)));

    Node MakeSteeringWheel() => new Node("SteeringWheel", Cabin.WheelOf(shape), new Vector3(Cabin.WheelAngle, 0, 0))
        .With("MeshRenderer", ("Mesh", $"{Folder}/SteeringWheel.mesh"), ("Shadows", "None"));

    /// <summary>
    /// Fills in the components on the root. The paths start below the root, so they need not exist
    /// yet when this runs, but the nodes added later must bear exactly these names.
    /// </summary>
    void AddSetup(Node root, IEnumerable<CarPart> parts)
    {
        // These must be the names of CarPart members, since MakeLoose names its nodes after the
        // enum.
        string[] loose = ["Bonnet", "Boot", "FrontBumper", "RearBumper"];
        // Both forms of a part are listed, so that a dented door is treated like a whole one. The
        // body has a single mesh and therefore a plain path.
        string[] painted = ["Body", .. loose.SelectMany(WholeAndDented), .. Seats("Door").SelectMany(WholeAndDented)];
        // Everything drawn separately up close must be listed here. Panes come from two places:
        // those of doors are called Glass below their door, while those of the body are named
        // after their part. The signs of the plates are renderers too and are listed one by one.
        string[] near = [.. painted, .. HasHitch ? new[] { "Hitch" } : [], "SteeringWheel", .. Seats("Door", "/Glass"),
            .. corners.Select(static corner =>
            $"Wheels/Model{corner}/Near"),
            .. parts.Where(static part => part.IsPane() && part.Holder() == CarPart.Body).Select(static part => part.ToString()),
            .. new[] { "FrontBumper", "RearBumper" }.SelectMany(static bumper => Enumerable.Range(0, PlateSigns)
                .Select(sign => $"{bumper}/Plate/{sign}"))];
        // The wheels remain separate at this level, with their coarser mesh. The levels Far and
        // Last list one renderer each and no wheel model.
        string[] middle = ["Middle", .. corners.Select(static corner => $"Wheels/Model{corner}/Middle")];
        root.With("RigidBody", ("Mass", car.Mass), ("IsKinematic", true));
        // The first three distances in BodyLods equal those of the traffic in CarRecipe, while the
        // last is 250 and not 300. One Smoke node serves all four entries for smoke and fire.
        // Hitch is null for cars that have none, as Write then adds no such node.
        root.With("VehicleMonoConfigHolder",
            ("vehicleType", "Car"),
            ("seats", Seats("Seat")), ("doors", Seats("Door")),
            ("vehicleEnterPoints", Seats("CarEnterPoints/Entry")),
            ("wheels", corners.Select(static corner => $"Wheels/{corner}")),
            ("lights", lamps.Select(static lamp => $"LightHolder/{lamp.Name}")),
            ("detachableParts", loose),
            ("BodyColorrRenderers", painted), ("meshFilters", painted),
            ("BodyLods", new[] { Level(9, near), Level(27, middle), Level(65, "Far"), Level(250, "Last") }),
            ("contactShadow", "ContactShadow"), ("CarAirFlowTrail", new[] { "AirLeft", "AirRight" }),
            ("LicensePlate", new[] { "FrontBumper/Plate", "RearBumper/Plate" }), ("Exhaust", new[] { "Exhaust" }),
            ("CarSmokeHolderTransform", "Smoke"), ("CarSmokeBlackTransform", "Smoke"),
            ("SmallCarfireHolderTransform", "Smoke"), ("BigCarfireHolderTransform", "Smoke"),
            ("BoundingTrigger", "Collider/BoundingTrigger"),
            ("BoundingBoxFrontLeft", "Way/FrontLeft"), ("BoundingBoxFrontRight", "Way/FrontRight"),
            ("BoundingBoxRearLeft", "Way/RearLeft"), ("BoundingBoxRearRight", "Way/RearRight"),
            ("damageColliders", new[] { "Collider/Lower", "Collider/Upper" }), ("wallLayerMask", Walls),
            ("damageRadius", 0.8f), ("maximumDamage", 0.4f), ("damageMultiplier", 1.3f),
            ("Hitch", HasHitch ? "Hitch" : null), ("CarConfigHolder", ""));
        // Each wheel appears twice: Model followed by the corner is what is seen, and the bare
        // corner is the node that carries the car.
        root.With("CarConfigHolder",
            ("FrontLeftWheelTransform", "Wheels/ModelFL"), ("FrontRightWheelTransform", "Wheels/ModelFR"),
            ("RearLeftWheelTransform", "Wheels/ModelRL"), ("RearRightWheelTransform", "Wheels/ModelRR"),
            ("frontLeftWheelController", "Wheels/FL"), ("frontRightWheelController", "Wheels/FR"),
            ("rearLeftWheelController", "Wheels/RL"), ("rearRightWheelController", "Wheels/RR"),
            ("steeringWheelModel", "SteeringWheel"), ("COM", "COM"), ("maxspeed", car.TopSpeed), ("maxEngineTorque", car.Torque),
            ("gearShiftUpRPM", 5000f), ("gearShiftUpDelay", 0.22f));

        // The parameter names become the property names of the anonymous object, so renaming one
        // changes the data.
        static object Level(float until, params string[] renderers) => new { until, renderers };

        // Gives the paths of the two nodes that the overload for CarPart makes; the names must
        // agree.
        static string[] WholeAndDented(string part) => [$"{part}/Healthy", $"{part}/Damaged"];
    }

    /// <summary>
    /// Joins text around the corner of each seat: "Door" and "/Glass" give DoorFL/Glass,
    /// DoorFR/Glass and so on, in the order of the seats.
    /// </summary>
    IEnumerable<string> Seats(string before, string after = "") => Enumerable.Range(0, SeatCount).Select(seat => before + corners[seat]
        + after);

    /// <summary>Returns the place of a seat, on the ground below the hips of the person who sits there.</summary>
    Vector3 SeatAt(int seat) => new(SideOf(seat) * Cabin.SeatSide, 0, shape.Rows[seat / 2]);

    /// <summary>
    /// Gives -1 for left and 1 for right, which is also the sign of x: corner 2 gives 0 * 2 - 1 =
    /// -1, corner 3 gives 1 * 2 - 1 = 1.
    /// </summary>
    static int SideOf(int corner) => corner % 2 * 2 - 1;

    Node MakeSeat(int seat) => new Node($"Seat{corners[seat]}", SeatAt(seat)).With("Seat", ("seatHeight", shape.Seats.ToString()));

    /// <summary>Makes a door. Its first child is its pane.</summary>
    Node MakeDoor(int seat)
    {
        // Works because the doors follow each other in the enum in the order of the corners.
        var part = CarPart.DoorFL + seat;
        var pivot = CarBody.PivotOf(shape, part);
        // Doors holds the edges between doors from front to rear, so it needs one entry more than
        // there are rows. The saloon's front doors reach from 0.86 to -0.12, its rear doors from
        // there to -0.98.
        var front = shape.Doors[seat / 2];
        var rear = shape.Doors[seat / 2 + 1];
        // The height at the middle of the car stands for the whole belt, about 0.94 for the
        // saloon. It divides the box of the door from the box of its pane.
        var belt = shape.TopAt(0);
        // Subtracting the pivot turns a position in the car into one relative to the door. Y is
        // replaced in both boxes below by a height counted from the sill, which fits a pivot that
        // lies at sill height.
        var middle = new Vector3(SideOf(seat) * (shape.HalfWidth - 0.04f), 0, (front + rear) / 2) - pivot;
        return new Node($"Door{corners[seat]}", pivot)
            .With("BoxCollider", ("Center", middle with { Y = (belt - shape.Sill) / 2 }),
                ("Size", new Vector3(0.07f, belt - shape.Sill, front - rear)))
            .With("CarDoor", ("openDirection", corners[seat]), ("partType", part.ToString()),
                ("strength", Strength), ("showDamagePoint", Strength - 5), ("healthyPart", $"Door{corners[seat]}/Healthy"),
                    ("damagedPart", $"Door{corners[seat]}/Damaged"))
            .Hold(Pane("Glass", CarPart.PaneFL + seat)
                .With("BoxCollider", ("Center", middle with { Y = (belt + shape.Height) / 2 - shape.Sill }),
                    ("Size", new Vector3(0.05f, shape.Height - belt, (front - rear) * 0.9f))))
            .Hold(WholeAndDented(part));
    }

    Node MakeEntry(int seat)
    {
        var side = SideOf(seat);
        // Moves the place outward from the seat and a little to the rear, then turns the person
        // towards the car: 90 degrees on the left side, -90 on the right.
        return new Node($"Entry{corners[seat]}", SeatAt(seat) + new Vector3(side * entry.X, 0, entry.Y), new Vector3(0, -side * 90, 0));
    }

    /// <summary>
    /// The dented node starts inactive, so that only one of the two is seen. Use this only for
    /// parts whose dented mesh Write has added.
    /// </summary>
    IEnumerable<Node> WholeAndDented(CarPart part) =>
        [new Node("Healthy").With("MeshRenderer", ("Mesh", MeshOf(part))), new Node("Damaged") { Active = false }.With("MeshRenderer",
            ("Mesh", DentedOf(part)))];

    /// <summary>Makes a part that can come loose. Angles are in degrees: the range in which it swings, and its position at rest.</summary>
    Node MakeLoose(CarPart part, string type, Vector3 hinge, float lowest, float highest, float rest, float sail = 0)
    {
        var pivot = CarBody.PivotOf(shape, part);
        var isFront = part is CarPart.Bonnet or CarPart.FrontBumper;
        var isBumper = part is CarPart.FrontBumper or CarPart.RearBumper;
        var end = isFront ? shape.Front : shape.Rear;
        // A bumper's box is centred on the end of the car. The box of a bonnet or boot lies
        // halfway between its hinge and that end, and its length below is the distance between
        // them, made positive because the rear is negative.
        var middle = new Vector3(0, isBumper ? shape.Sill + 0.15f : shape.TopAt(end), isBumper ? end : (end + pivot.Z) / 2) - pivot;
        var size = new Vector3(shape.HalfWidth * 1.7f, isBumper ? 0.25f : 0.1f, isBumper ? 0.2f : MathF.Abs(end - pivot.Z));
        // With a strength of 30 the other two points are 25 and 15. The plate is a child of the
        // bumper, so it swings and falls with it, and its position is made relative to the pivot.
        return new Node(part.ToString(), pivot)
            .With("BoxCollider", ("Center", middle), ("Size", size))
            .With("VehicleDetachablePart", ("partType", type), ("strength", Strength), ("showDamagePoint", Strength - 5),
                ("loosePoint", Strength / 2), ("healthyPart", $"{part}/Healthy"), ("damagedPart", $"{part}/Damaged"), ("hinge", hinge),
                ("lowest", lowest), ("highest", highest), ("rest", rest), ("sail", sail))
            .Hold(WholeAndDented(part)).Hold(isBumper ? MakePlate(end - pivot.Z, -pivot.X, shape.Sill + Trimmings.PlateHeight - pivot.Y)
                : null);
    }

    /// <summary>Makes the boot: a tailgate that falls open, or a lid that stands up.</summary>
    Node MakeBoot()
    {
        // A tailgate stands upright on its hinge and falls backward, hence the negative range,
        // unlike that of a lid.
        if (shape.Extras.HasFlag(CarExtras.Bed))
            return MakeLoose(CarPart.Boot, "Trunk", Vector3.UnitX, -85, 0, -12);
        var lid = MakeLoose(CarPart.Boot, "Trunk", Vector3.UnitX, 0, 58, 9);
        // A shape with a wing of its own, or with a Coach, gets no slot for another.
        if (shape.Extras.HasFlag(CarExtras.Wing) || shape.Coach != null)
            return lid;
        // The slot is a child of the lid, so that a fitted wing moves with it; its place is
        // therefore relative to the lid's pivot.
        var place = new Vector3(0, shape.TopAt(shape.Rear), shape.Rear + 0.14f) - CarBody.PivotOf(shape, CarPart.Boot);
        return lid.Hold(FittedModels.SlotOf("TailWing", place));
    }

    /// <summary>Makes the letters of a number plate, which the game replaces for each car.</summary>
    static Node MakePlate(float z, float x, float y)
    {
        // Each letter receives the list of all sign meshes, in the order of VehicleRecipe.Signs,
        // so that any sign can be shown in its place.
        var plate = MakePlate(z, x, y, "000000", static sign => sign.With("PlateNumberHolder",
            ("signs", Enumerable.Range(0, VehicleRecipe.Signs.Length).Select(VehicleRecipe.SignOf))));
        // The sign of z tells front from rear. Since z is relative to the bumper's pivot, this
        // holds only while the pivot lies further inward than the end of the car.
        return plate.With("LicensePlate", ("PlateNumberHolders", Enumerable.Range(0, PlateSigns)
            .Select(sign => $"{(z > 0 ? "Front" : "Rear")}Bumper/Plate/{sign}")));
    }

    /// <summary>
    /// Lays out the text centred on x. Each letter is passed to finish once it has its mesh; the
    /// dealer's car returns it unchanged. Letters must occur in VehicleRecipe.Signs, or IndexOf
    /// gives -1.
    /// </summary>
    static Node MakePlate(float z, float x, float y, string text, Func<Node, Node> finish)
    {
        // Six letters stand at 0.155 down to -0.155. The first has the greatest x because that is
        // the left side for someone who faces the front; the half turn of the rear plate makes it
        // read correctly from behind.
        const float advance = 0.062f;
        var way = MathF.Sign(z);
        return new Node("Plate", new Vector3(x, y, z + way * (Trimmings.PlateProud + 0.003f)), new Vector3(0, way > 0 ? 0 : 180, 0))
            .Hold(text.Select((letter, at) => finish(new Node($"{at}", new Vector3(-(at - (text.Length - 1) / 2f) * advance, 0, 0))
                .With("MeshRenderer", ("Mesh", VehicleRecipe.SignOf(VehicleRecipe.Signs.IndexOf(letter))), ("Shadows", "None")))));
    }

    /// <summary>
    /// The wheel meshes are shared by all cars and made with Wheel.Radius, so this scales them to
    /// the shape's radius, and their width along with it.
    /// </summary>
    float WheelScale => shape.Wheel / Wheel.Radius;

    /// <summary>
    /// Gives the centre of a wheel. Its outer face lies 3 cm inside the side of the body, and its
    /// height equals its radius, so that it touches the ground at 0.
    /// </summary>
    Vector3 WheelAt(int corner) => new(SideOf(corner) * (shape.HalfWidth - 0.03f - Wheel.Width * WheelScale / 2), shape.Wheel,
        corner < 2 ? shape.FrontAxle : shape.RearAxle);

    /// <summary>Makes the visible mesh of a wheel, in some of its levels of detail: "Near" and "Middle".</summary>
    Node MakeWheelModel(int corner, params string[] levels) => new Node($"Model{corners[corner]}", WheelAt(corner))
        .Hold(levels.Select((level, i) => new Node(level, new Vector3(-SideOf(corner) * Wheel.Width * WheelScale / 2, 0, 0),
            new Vector3(0, SideOf(corner) > 0 ? 0 : 180, 0)) { Size = new Vector3(WheelScale) }
            .With("MeshRenderer", ("Mesh", $"City/Cars/Wheel.{i}.asset"))));

    /// <summary>Makes a wheel: the one that carries the car, its visible mesh, and a support for the parked car.</summary>
    IEnumerable<Node> MakeWheel(int corner)
    {
        var name = corners[corner];
        var place = WheelAt(corner);
        // Each spring bears a quarter of the weight when pressed in by Travel * Rest = 0.1 m. A
        // car of 1200 kg needs 1200 * 9.81 / 4 / 0.1 = 29430 N/m. Changing Travel or Rest thus
        // keeps the height at rest.
        var stiffness = car.Mass * Gravity / 4 / (Travel * Rest);
        // The node is the upper end of the suspension, 0.1 m above the wheel's place, so that the
        // wheel hangs exactly at that place when at rest.
        yield return new Node(name, place + new Vector3(0, Travel * (1 - Rest), 0))
            .With("Wheel", ("Radius", shape.Wheel), ("SuspensionDistance", Travel), ("SpringTarget", Rest), ("SpringStiffness", stiffness),
                ("SpringDamper", car.Mass * 3.5f), ("Mass", car.Mass / 15))
            .With("CarWheelController", ("wheelModel", $"Wheels/Model{name}"), ("wheelSupportCollider", $"Wheels/WheelSupport{name}"),
                ("wheelWidth", Wheel.Width * WheelScale));
        // The order matters: the position of a level in this list selects Wheel.0 or Wheel.1.
        yield return MakeWheelModel(corner, "Near", "Middle");
        // The box is as high as the wheel and has the same centre, so its underside is level with
        // the ground.
        yield return new Node($"WheelSupport{name}", place)
            .With("BoxCollider", ("Size", new Vector3(Wheel.Width, shape.Wheel * 2, shape.Wheel * 2)));
    }

    Node MakeSolids()
    {
        // The lower box starts this far above the ground, which leaves the wheels to carry the
        // car. It ends at the belt, where the narrower upper box begins: for the saloon they span
        // 0.28 to 0.94 and 0.94 to 1.45. The trigger covers the full height and reaches 15 cm
        // beyond each side.
        const float clearance = 0.28f;
        var belt = shape.TopAt(0);
        var length = shape.Front - shape.Rear;
        var middle = (shape.Front + shape.Rear) / 2;
        return new Node("Collider").Hold(
            new Node("Lower").With("BoxCollider", ("Center", new Vector3(0, (clearance + belt) / 2, middle)),
                ("Size", new Vector3(shape.HalfWidth * 2, belt - clearance, length - 0.1f))),
            new Node("Upper").With("BoxCollider", ("Center", new Vector3(0, (belt + shape.Height) / 2, (shape.Roof.X + shape.Roof.Y) / 2)),
                ("Size", new Vector3(shape.Roof.Z * 2, shape.Height - belt, shape.Roof.X - shape.Roof.Y + 0.4f))),
            new Node("BoundingTrigger").With("BoxCollider", ("IsTrigger", true), ("Center", new Vector3(0, shape.Height / 2, middle)),
                ("Size", new Vector3(shape.HalfWidth * 2 + 0.3f, shape.Height, length))));
    }

    /// <summary>
    /// Makes the objects around the car that the game finds by name: places to get out, windows for the camera, and the area in which
    /// players can use the car.
    /// </summary>
    IEnumerable<Node> MakeAround()
    {
        var middle = new Vector3(0, shape.Height / 2, (shape.Front + shape.Rear) / 2);
        var size = new Vector3(shape.HalfWidth * 2, shape.Height, shape.Front - shape.Rear);
        yield return new Node("COM", new Vector3(0, 0.47f, 0));
        // The trails start at the rear corners of the roof, slightly below and behind its edge.
        foreach (var (name, side) in new[] { ("AirLeft", -1), ("AirRight", 1) })
            yield return new Node(name, new Vector3(side * shape.Roof.Z, shape.Height - 0.08f, shape.Roof.Y - 0.1f))
                .With("AirFlowTrail", ("Material", "Effect/Perfab/Vehicle/SkidMarks.mat"));
        // Placed 5 cm above the body over the front axle, using TopAt so that it fits a low bonnet
        // as well as a high one.
        yield return new Node("Smoke", new Vector3(0, shape.TopAt(shape.FrontAxle) + 0.05f, shape.FrontAxle));
        foreach (var node in VehicleNodes.Around(middle, size))
            yield return node;
    }

    Node MakeLamps() => new Node("LightHolder").Hold(new Node("FrontLightHolder")).Hold(lamps.Select(lamp =>
    {
        var isFront = lamp.Type == "HeadLight";
        // A name with neither ending gives 0, which puts the reversing lamp in the middle.
        var side = lamp.Name.EndsWith("Left") ? -1 : lamp.Name.EndsWith("Right") ? 1 : 0;
        var node = new Node(lamp.Name, new Vector3(side * shape.HalfWidth * 0.62f, 0.65f, isFront ? shape.Front - 0.1f : shape.Rear + 0.1f),
            new Vector3(0, isFront ? 0 : 180, 0)).With("VehicleLight", ("lightType", lamp.Type), ("partType", lamp.Part),
                ("slot", lamp.Slot));
        // Only head lamps cast light of their own; the others have just their slot in the mesh.
        return isFront ? node.With("Lamp", ("Color", "#FFF0D0"), ("Strength", 0.6f), ("Range", 30), ("Angle", 70)) : node;
    }));

    /// <summary>
    /// The half turn makes the puffs leave backward. The flame has a rate of 0, so it emits nothing
    /// steadily, and VehicleExhaust receives its path, counted from the root.
    /// </summary>
    Node MakeExhaust() => new Node("Exhaust", CarBody.ExhaustOf(shape), new Vector3(0, 180, 0))
        .With("Particles", ("Material", "Effects/Puff.mat"), ("Rate", 11), ("Life", new[] { 0.5f, 0.9f }), ("Speed", new[] { 0.5f, 0.9f }),
            ("Spread", 12),
            ("Lift", 0.25f), ("Drag", 0.8f), ("Spin", 30), ("StartSize", 0.07f), ("EndSize", 0.42f), ("StartColor", "#E8E4DC50"),
                ("EndColor", "#E8E4DC00"))
        .With("VehicleExhaust", ("flame", "Exhaust/Flame"))
        .Hold(new Node("Flame").With("Particles", ("Material", "Effects/Spark.mat"), ("Rate", 0), ("Life", new[] { 0.06f, 0.1f }),
            ("Speed", new[] { 1.5f, 2.5f }),
            ("Spread", 6), ("StartSize", 0.16f), ("EndSize", 0.3f), ("StartColor", "#FFE2A0"), ("EndColor", "#FF6A2400"), ("Glow", 255)));

    Node Shown(CarPart part) => part.IsPane() ? Pane(part.ToString(), part) : Look(new Node(part.ToString()), part);

    /// <summary>
    /// Panes need the transparent material and cast no shadow. The dealer's car calls this directly
    /// and so gets panes without the CarGlass component.
    /// </summary>
    Node Look(Node node, CarPart part) => part.IsPane()
        ? node.With("MeshRenderer", ("Mesh", MeshOf(part)), ("Material", $"{Folder}/Pane.mat"), ("Shadows", "None"))
        : node.With("MeshRenderer", ("Mesh", MeshOf(part)));

    /// <summary>
    /// The name is separate from the part because the pane of a door is always called Glass,
    /// whichever door holds it. The side windows of the body share the position Other.
    /// </summary>
    Node Pane(string name, CarPart part) => Look(new Node(name), part)
        .With("CarGlass", ("glassPosition", part switch
        {
            CarPart.Windscreen => "Front", CarPart.RearWindow => "Back", CarPart.PaneFL => "FrontLeft", CarPart.PaneFR => "FrontRight",
            CarPart.PaneRL => "BackLeft", CarPart.PaneRR => "BackRight", _ => "Other",
        }));

    string DentedOf(CarPart part) => $"{Folder}/{shape.Name}/{part}.Dented.mesh";

    /// <summary>
    /// File names come from the enum, so renaming a member of CarPart renames its meshes as well.
    /// </summary>
    string MeshOf(CarPart part) => $"{Folder}/{shape.Name}/{part}.mesh";
}
