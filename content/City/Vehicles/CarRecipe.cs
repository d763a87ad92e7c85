using System.Text.Json;
using Engine.Assets;

namespace City.Vehicles;

/// <summary>Makes the vehicles of the traffic: their meshes, and the data that the city's simulation needs.</summary>
public sealed class CarRecipe : IRecipe
{
    const string Folder = "City/Cars";

    /// <summary>Distances in metres up to which the levels of detail are shown.</summary>
    const float Near = 9, Middle = 27, Far = 65, Last = 300;

    /// <summary>
    /// Turning wheels are shown slightly further than the body without wheels, because their distance is measured from the middle.
    /// </summary>
    const float WheelsEnd = Middle + 3;

    /// <summary>Lamps are shown up to the same distance as the car, since they are all that is visible at night.</summary>
    const float LampsEnd = Last;

    /// <summary>Distance in metres from the ends of the body to the lamps.</summary>
    const float LampInside = 0.22f;

    /// <summary>Distance in metres from the sides of the body to the lamps.</summary>
    const float LampAside = 0.12f;

    /// <summary>Height in metres of the lamps.</summary>
    const float LampHeight = 0.68f;

    /// <summary>Distance in metres from a door to a person before it.</summary>
    const float BeforeDoor = 0.5f;

    const int TaxiPaint = 0xF2B632, PolicePaint = 0x1F2C44;

    sealed record Kind(string Name, Func<Detail, MeshData> Make, float HalfWidth, float[] Axles, float Wheel, int Weight, string Group,
        params int[] Paints)
    {
        /// <summary>Distance in metres up to which the finest mesh is shown. Large vehicles have a greater one.</summary>
        public float Near { get; init; } = CarRecipe.Near;

        public Line? Line { get; init; }

        /// <summary>Shape of a car whose panes are transparent and show the driver; null for others.</summary>
        public CarShape? Shape { get; init; }
    }

    /// <summary>Data of a vehicle that serves a line. Doors are positions along z, on the right side.</summary>
    sealed record Line(int Capacity, float[] Doors, float Bogie = 0, string Wagon = "", float WagonOffset = 0);

    public void Make(IOutput output)
    {
        output.AddMesh($"{Folder}/Wheel.0.asset", Wheel.Make(Detail.Near));
        output.AddMesh($"{Folder}/Wheel.1.asset", Wheel.Make(Detail.Middle));
        foreach (var (name, look) in Wheel.Others)
            output.AddMesh($"{Folder}/{name}.asset", Wheel.Make(Detail.Near, look));
        output.AddMesh($"{Folder}/Shadow.asset", MakeShadow());
        output.AddText($"{Folder}/Glow.mat", """{ "shader": "Halo", "keywords": ["FAR"], "blend": "Add" }""", MaterialFile.Kind);
        output.AddText($"{Folder}/Shadow.mat", """{ "shader": "Contact", "blend": "Alpha" }""", MaterialFile.Kind);
        output.AddMesh($"{Folder}/Lens.asset", new Shaper().With(new Color32(255, 255, 255), SurfaceKind.Lamp, slot: 1)
            .Box(default, new Vector3(0.13f, 0.09f, 0.15f), 0.02f).ToMesh());
        output.AddMesh($"{Folder}/Doorway.asset", MakeDoorway());
        output.AddMesh($"{Folder}/Glow.asset",
            new Shaper().Quad(new Vector3(-.5f, -.5f, 0), new Vector3(-.5f, .5f, 0), new Vector3(.5f, .5f, 0),
            new Vector3(.5f, -.5f, 0)).ToMesh());
        output.AddText("City/Cars.asset", JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "CarCatalogue",
            ["Wheel"] = new[] { Level("Wheel.0", Near), Level("Wheel.1", WheelsEnd) },
            ["Lens"] = new[] { Level("Lens", LampsEnd) },
            ["Doorway"] = new[] { Level("Doorway", Far) },
            ["Glow"] = new[] { new { Mesh = $"{Folder}/Glow.asset", Until = LampsEnd, Material = $"{Folder}/Glow.mat" } },
            ["Shadow"] = new[] { new { Mesh = $"{Folder}/Shadow.asset", Until = Far, Material = $"{Folder}/Shadow.mat" } },
            ["Kinds"] = Kinds().Select(kind => Write(output, kind)),
        }), "data");
    }

    static IEnumerable<Kind> Kinds()
    {
        foreach (var car in CarShape.All)
        {
            var (weight, group, paints) = car.Name switch
            {
                "Taxi" => (3, "Taxi", [TaxiPaint]),
                "Police" => (1, "Police", [PolicePaint]),
                "Saloon" => (9, "Default", Paints.Cars),
                "Compact" => (7, "Default", Paints.Cars),
                _ => (2, "Default", Paints.Cars),
            };
            yield return new Kind(car.Name, detail => CarModel.Make(car, detail, drives: true),
                car.HalfWidth, [car.FrontAxle, car.RearAxle],
                car.Wheel, weight, group, paints) { Shape = car };
        }
        var van = CoachShape.Van;
        yield return new Kind(van.Name, static detail => CoachModel.MakeVan(detail, drives: true), van.HalfWidth, van.Axles, van.Wheel, 2,
            "Default", 0xFFFFFF);
        yield return new Kind("Lorry", static detail => CoachModel.MakeLorry(detail, drives: true), CoachShape.LorryCab.HalfWidth,
            CoachModel.LorryAxles, CoachModel.LorryWheel, 1, "Truck", 0xFFFFFF);
        var bus = CoachShape.Bus;
        yield return new Kind("Bus", static detail => CoachModel.MakeBus(detail, drives: true), bus.HalfWidth, bus.Axles, bus.Wheel, 0,
            "PublicTransport", 0xFFFFFF) { Near = 16, Line = new Line(30, DoorsOf(bus)) };
        var half = CoachShape.TramHalf;
        const float middle = CoachShape.TramMiddle, bogie = CoachShape.TramBogie;
        // The doors of the rear half are a mirror image of those of the front half.
        float[] doors = [.. DoorsOf(half).SelectMany(static z => new[] { z - middle, -z - middle })];
        foreach (var (name, isRear) in new[] { ("Tram", false), ("TramRear", true) })
            yield return new Kind(name, detail => CoachModel.MakeTram(detail, isRear),
                half.HalfWidth, [bogie, -bogie], 0, 0, "Tram", 0xFFFFFF)
                { Near = 16, Line = isRear ? new Line(0, [], bogie) : new Line(60, doors, bogie, "TramRear", middle * 2) };

        static float[] DoorsOf(CoachShape coach) => Array.ConvertAll(coach.Doors, static door => (door.X + door.Y) / 2);
    }

    static object Write(IOutput output, Kind kind)
    {
        var (levels, panes, panesWhenOpen) = (new List<object>(), new List<object>(), new List<object>());
        var (body, from) = (Bounds.Empty, 0f);
        foreach (var (detail, until) in new[] { (Detail.Near, kind.Near), (Detail.Middle, Middle), (Detail.Far, Far), (Detail.Last, Last) })
        {
            var mesh = kind.Make(detail);
            if (kind.Shape != null && detail <= Detail.Middle)
            {
                (mesh, var glass) = SeenInto.Make(kind.Shape, mesh);
                panes.Add(Pane("Panes", glass));
                if (kind.Shape.Extras.HasFlag(CarExtras.Police))
                    panesWhenOpen.Add(Pane("PanesWhenOpen", SeenInto.OpenWindow(kind.Shape, glass)));
            }
            output.AddLevel($"{Folder}/{kind.Name}.{(int)detail}.asset", mesh, from);
            levels.Add(Level($"{kind.Name}.{(int)detail}", until));
            from = until;
            // Measure the body by its coarsest mesh, which has no mirrors or roof lamps.
            if (detail == Detail.Last)
                body = mesh.Bounds;

            object Pane(string name, MeshData glass)
            {
                output.AddMesh($"{Folder}/{kind.Name}.{name}{(int)detail}.asset", glass);
                return new { Mesh = $"{Folder}/{kind.Name}.{name}{(int)detail}.asset", Until = until, Material = "City/Vehicles/Pane.mat" };
            }
        }
        var scale = kind.Wheel / Wheel.Radius;
        return new
        {
            kind.Name,
            // Row of the table VehicleBase, which lists the cars in this order.
            ConfigId = Array.FindIndex(DrivenCar.All, car => car.Shape.Name == kind.Name) + 1,
            Levels = levels,
            Panes = panes,
            PanesWhenOpen = panesWhenOpen,
            DriverSeat = Numbers(kind.Shape == null ? default : SeenInto.SeatOf(kind.Shape)),
            Center = Numbers(body.Center with { Y = body.Max.Y / 2 }),
            Size = Numbers(body.Size with { Y = body.Max.Y }),
            WheelRadius = kind.Wheel,
            WheelScale = scale,
            HeadLamp = Numbers(new Vector3(kind.HalfWidth - LampAside, LampHeight, body.Max.Z - LampInside)),
            TailLamp = Numbers(new Vector3(kind.HalfWidth - LampAside, LampHeight, body.Min.Z + LampInside)),
            Beacon = Numbers(kind.Shape is { } shape && shape.Extras.HasFlag(CarExtras.Police) ? shape.Beacon : default),
            Axles = kind.Axles,
            WheelSide = kind.HalfWidth - 0.03f - Wheel.Width * scale,
            kind.Weight,
            kind.Group,
            Voice = VoiceOf(kind.Name),
            Capacity = kind.Line?.Capacity ?? 0,
            Doors = (kind.Line?.Doors ?? []).Select(z => Numbers(new Vector3(kind.HalfWidth + BeforeDoor, Furnishing.KerbHeight, z))),
            Bogie = kind.Line?.Bogie ?? 0,
            Wagon = kind.Line?.Wagon ?? "",
            WagonOffset = kind.Line?.WagonOffset ?? 0,
            Paints = kind.Paints.Select(static paint => $"#{paint:X6}"),
        };
    }

    /// <summary>Returns the sounds of a vehicle. Heavy ones have a diesel engine and a deeper horn.</summary>
    static object VoiceOf(string name) => name switch
    {
        "Lorry" or "Bus" => new { Engine = "Audio/Vehicle/Diesel.sound", EnginePitch = 1.15f, HornPitch = 0.66f, DoorPitch = 0.85f },
        "Van" => new { EnginePitch = 0.9f, HornPitch = 0.9f, DoorPitch = 0.9f },
        "Compact" => new { EnginePitch = 1.08f, HornPitch = 1.12f, DoorPitch = 1.06f },
        _ => new { EnginePitch = 1f },
    };

    static object Level(string mesh, float until) => new { Mesh = $"{Folder}/{mesh}.asset", Until = until };

    static float[] Numbers(Vector3 vector) => [vector.X, vector.Y, vector.Z];

    /// <summary>Makes an open door: a lit opening with a step, and its two folded wings.</summary>
    static MeshData MakeDoorway()
    {
        const float width = 1.02f, height = 2, middle = 1.36f;
        var shaper = new Shaper().With(0x6B5B48, glow: 90).Box(new Vector3(0, middle, 0), new Vector3(0.05f, height, width))
            .With(Paints.Marigold, glow: 40).Box(new Vector3(0.02f, middle - height / 2 + 0.03f, 0), new Vector3(0.09f, 0.06f, width));
        foreach (var side in new[] { -1, 1 })
            shaper.With(0x23272E).Box(new Vector3(0.16f, middle, side * width / 2), new Vector3(0.34f, height, 0.05f))
                .With(0x2F4858, SurfaceKind.Glass)
                .Box(new Vector3(0.16f, middle, side * width / 2), new Vector3(0.26f, height - 0.2f, 0.06f));
        return shaper.ToMesh();
    }

    /// <summary>
    /// Makes the shadow below a car. It is one metre wide and long, including its soft edge, and lies above the marks on the road.
    /// </summary>
    static MeshData MakeShadow()
    {
        const float foot = 0.5f - GroundContacts.Edge, aboveMarks = 0.018f;
        return GroundContacts.Make([(new Vector4(-foot, -foot, foot, foot), Matrix4x4.CreateTranslation(0, aboveMarks, 0))]);
    }
}
