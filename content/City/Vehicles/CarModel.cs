/*
 * Builds a car's mesh at one of several levels of detail. Make creates a model for a single call,
 * Build lets each part add its faces to the shared shaper, and the finished mesh goes through
 * Occlusion.Bake. The two shells are lofted from rings of points, and a callback picks colour and
 * surface for each cell between them. The shaper keeps its Place, Color and Surface between calls,
 * so methods here that move Place set it back to identity for the parts that follow.
 */
namespace City.Vehicles;

/// <summary>
/// Makes the mesh of a car that players can't enter, from two shells: the lower body, and the windows with the roof. The paint is material
/// slot 1. If the car drives, its brake lights are slot 2, and the detailed meshes have no wheels, because turning wheels are drawn
/// separately. If its roof can have a colour of its own, that is slot 4, or slot 5 for a roof that is light by nature.
/// </summary>
sealed class CarModel(CarShape car, Detail detail, bool drives, bool hasOwnRoof)
{
    const int Trim = 0x23272E, Glass = 0x2F4858, Rims = 0xC9CED6;

    /// <summary>Row of the lower body that holds the lamps.</summary>
    const int LampRow = 2;

    static readonly Color32 white = new(255, 255, 255);

    /// <summary>
    /// Rows run from bottom to top. The first number is the share of the height between sill and
    /// top edge, the second an offset in metres. With a sill at 0.3 and a top at 0.9, rows 2 and 3
    /// lie at 0.552 and 0.72, and the lamps sit between them. BuildTub and LampRow refer to rows by
    /// index, so a row inserted here shifts both.
    /// </summary>
    static readonly Shell.Row[] tubRows =
        [new(0, 0, .05f), new(0, .05f, .012f), new(.42f), new(.70f), new(1, -.055f, .012f), new(1, -.016f, .032f), new(1, 0, .075f)];

    static readonly Shell.Row[] houseRows = [new(0), new(.07f), new(.50f, 0, -.018f), new(.88f), new(.965f, 0, .012f), new(1, 0, .07f)];

    readonly Shaper shaper = new();

    internal static MeshData Make(CarShape car, Detail detail, bool drives = false, bool hasOwnRoof = false)
    {
        var model = new CarModel(car, detail, drives, hasOwnRoof);
        model.Build();
        return Occlusion.Bake(model.shaper.ToMesh(), reach: 1.1f);
    }

    /// <summary>
    /// Relies on Detail running from finest to coarsest, so this covers Far and Last.
    /// </summary>
    bool IsRough => detail >= Detail.Far;

    (Color32, Surface) Paint => (white, new Surface(SurfaceKind.Paint, 1));

    /// <summary>
    /// BuildTub sets its own number of corner steps. At Near that is also 3, so the arches drawn
    /// along this outline match the body there.
    /// </summary>
    Plan Outline => new(car.Front, car.Rear, car.HalfWidth, car.Corner, car.Bow, 3, 0.08f);

    void Build()
    {
        BuildTub();
        BuildHouse();
        if (!drives || IsRough)
            BuildWheels();
        // A dark box, visible through the arches behind the wheels.
        var front = car.FrontAxle + car.Arch;
        var rear = car.RearAxle - car.Arch;
        // The box spans from the front edge of the front arch to the back edge of the rear one,
        // plus 2 cm at each end. It stays clear of the flanks: with a half width of 0.9 it ends at
        // 0.675.
        shaper.With(0x14171C)
            .Box(new Vector3(0, car.Sill + 0.22f, (front + rear) / 2), new Vector3(car.HalfWidth * 1.5f, 0.40f, front - rear + 0.04f));
        if (detail == Detail.Near)
            BuildSmallParts();
        if (detail <= Detail.Middle)
            BuildPlates();
        BuildExtras();
    }

    void BuildTub()
    {
        var steps = detail == Detail.Near ? 3 : IsRough ? 1 : 2;
        var lower = Outline with { CornerSteps = steps };
        var upper = lower with { Front = car.Front - 0.05f, Rear = car.Rear + 0.03f };
        // Both outlines take the cuts of the lower one, so that points with the same index lie
        // above each other and can be joined.
        var cuts = SideCuts(lower);
        // Distant meshes leave out some of the rows.
        Shell.Row[] rows = detail switch
        {
            Detail.Near => tubRows,
            Detail.Middle => [tubRows[0], tubRows[1], tubRows[2], tubRows[3], tubRows[4], tubRows[6]],
            Detail.Far => [tubRows[0], tubRows[3], tubRows[6]],
            _ => [tubRows[0], tubRows[6]],
        };
        var rings = Shell.Rings(lower.Points(cuts), upper.Points(cuts), rows, HeightOf, 0.05f);
        // Near and Middle both keep the first four rows, which is why LampRow holds for either.
        // Rough meshes lack those rows and are painted all over.
        shaper.Loft(rings, closed: true, IsRough ? (_, _) => Paint : (row, at) => TubCell(row, Middle(rings[row], at), lower));
        // Asks TubCell for the colours again, so that lenses land exactly on the cells that the
        // loft gave the housing colour.
        if (detail == Detail.Near)
            CarLights.DrawLenses(shaper, rings[LampRow], rings[LampRow + 1],
                at => TubCell(LampRow, Middle(rings[LampRow], at), lower)?.Item1, _ => CarLights.Front(drives).Item2);
        if (detail == Detail.Far)
            BuildFarLamps();

        // Places a point between sill and top edge, lifts it over the wheel arch and caps it 2 cm
        // above the top. With sill 0.25, top 0.85 and arch 0.65, a row with T 0.42 and index 2
        // would lie at 0.502 but is raised to 0.674.
        float HeightOf(Vector2 place, Shell.Row row, int index)
        {
            var top = car.TopAt(place.Y);
            var height = car.Sill + (top - car.Sill) * row.T + row.Rise;
            // Only points in the outer fifth of the half width follow the arch; otherwise the nose
            // and tail would be lifted too.
            var arch = MathF.Abs(place.X) > car.HalfWidth * 0.8f ? car.ArchAt(place.Y) : 0;
            return MathF.Min(MathF.Max(height, arch + 0.012f * index), top + 0.02f);
        }
    }

    /// <summary>
    /// Returns where along the sides the outline needs extra points: around both wheel arches and,
    /// on detailed meshes, at the door gaps.
    /// </summary>
    List<float> SideCuts(Plan plan)
    {
        var cuts = new List<float>();
        var samples = detail switch { Detail.Near => 9, Detail.Middle => 5, Detail.Far => 3, _ => 0 };
        // The cosine crowds samples towards the ends of an arch, where it is steepest. Five
        // samples lie at 1, 0.71, 0, -0.71 and -1 times its half length. With no samples the loop
        // doesn't run.
        foreach (var axle in new[] { car.FrontAxle, car.RearAxle })
            for (var i = 0; i < samples; i++)
                cuts.Add(axle + car.Arch * MathF.Cos(MathF.PI * i / (samples - 1)));
        if (!IsRough)
            cuts.AddRange(car.Doors);
        // Cuts arrive axle by axle and then by door, so they must be sorted to follow the outline.
        // Those within 1 % of an end are dropped.
        return [.. cuts.Select(plan.ShareOf).Where(share => share is > 0.01f and < 0.99f).Order()];
    }

    (Color32, Surface)? TubCell(int row, Vector3 middle, Plan plan)
    {
        if (row == 0)
            return Look(Trim);
        var isFront = middle.Z > plan.SideFront;
        var isRear = middle.Z < plan.SideRear;
        // Is 0 at the centre line and 1 where the corner begins. With a half width of 0.9 and a
        // corner of 0.2, a cell at 0.35 gives 0.5.
        var across = MathF.Abs(middle.X) / (car.HalfWidth - car.Corner);
        // Lamps may bend a little around the corner, up to 1.15. Cars with round lamps keep a
        // plain painted front, because BuildPlates adds their lamps.
        if (row != LampRow || !isFront && !isRear || across > 1.15f || car.Extras.HasFlag(CarExtras.RoundLamps) && isFront)
            return Paint;
        // The housing colour appears only at Near, where DrawLenses looks for it. Middle gets a
        // single flat lamp colour instead.
        if (across > Plan.LampCut)
            return !isFront ? CarLights.Rear(drives) : detail == Detail.Near ? (CarLights.Housing, new Surface(SurfaceKind.Glass))
                : CarLights.FrontAfar(drives);
        return isFront ? Look(Trim) : Paint;
    }

    void BuildHouse()
    {
        var steps = detail == Detail.Near ? 2 : 1;
        var lower = new Plan(car.Base.X, car.Base.Y, car.Base.Z, 0.13f, 0.10f, steps);
        var upper = new Plan(car.Roof.X, car.Roof.Y, car.Roof.Z, 0.13f, 0.06f, steps);
        var pillars = car.Doors.Where(z => z < lower.SideFront - 0.2f && z > lower.SideRear + 0.2f).ToArray();
        // Two cuts 6 cm apart at each door make a narrow cell, which the loft below paints as a
        // pillar. Doors within 20 cm of the corners get none.
        List<float> cuts = IsRough ? [] : [.. pillars.SelectMany(z => new[] { z + 0.03f, z - 0.03f }).Select(lower.ShareOf).Order()];
        Shell.Row[] rows = IsRough ? [houseRows[0], houseRows[5]] : detail == Detail.Middle
            ? [houseRows[0], houseRows[1], houseRows[3], houseRows[5]] : houseRows;
        // First and last row of cells that hold glass. Middle leaves out the row at 0.50, so its
        // single row covers the same span, 0.07 to 0.88, as the two at Near.
        var glass = IsRough ? (0, 0) : detail == Detail.Middle ? (1, 1) : (1, 2);
        // Starts 2 cm below the top edge of the lower body at the middle of the car, so that the
        // shells overlap there.
        var foot = car.TopAt(0) - 0.02f;
        var rings = Shell.Rings(lower.Points(cuts), upper.Points(cuts), rows, (_, row, _) => foot + (car.Height - foot) * row.T, 0.035f);
        shaper.Loft(rings, closed: true, (row, at) =>
        {
            // Without a roof colour of its own, a light roof stays cream in slot 0, while another
            // roof shares slot 1 with the body.
            if (row > glass.Item2)
                return car.Extras.HasFlag(CarExtras.LightRoof)
                    ? (Color32.Rgb(Paints.Cream), new Surface(SurfaceKind.Paint, (byte)(hasOwnRoof ? 5 : 0)))
                    : (white, new Surface(SurfaceKind.Paint, (byte)(hasOwnRoof ? 4 : 1)));
            if (row < glass.Item1)
                return Paint;
            var next = (at + 1) % rings[row].Length;
            var last = rings[row][at];
            // Measured along the lower ring of the cell. The 6 cm pillars pass, and so does any
            // other cell shorter than 16 cm.
            var isNarrow = Vector3.Distance(last, rings[row][next]) < 0.16f;
            return isNarrow && !IsRough ? Paint : Look(Glass, SurfaceKind.Glass);
        });
    }

    void BuildWheels()
    {
        // At this level even parked cars have no wheels.
        if (detail == Detail.Last)
            return;
        foreach (var z in new[] { car.FrontAxle, car.RearAxle })
            foreach (var way in new[] { 1, -1 })
            {
                // The turn comes first and points the wheel's own Y axis outwards on either side;
                // the translation then moves it to its axle.
                shaper.Place = Matrix4x4.CreateRotationZ(-MathF.PI / 2 * way)
                    * Matrix4x4.CreateTranslation(way * (car.HalfWidth - Wheel.Width - 0.03f), car.Wheel, z);
                Wheel.Draw(shaper, detail, car.Wheel);
            }
        shaper.Place = Matrix4x4.Identity;
    }

    /// <summary>Draws the gaps of the doors, handles and mirrors, on both sides.</summary>
    void BuildSmallParts()
    {
        var side = car.HalfWidth + 0.004f;
        foreach (var way in new[] { 1, -1 })
        {
            // Mirrors X for the second pass, so that the parts below are described for one side
            // only.
            shaper.Place = Matrix4x4.CreateScale(way, 1, 1);
            foreach (var z in car.Doors)
            {
                // A gap that meets a wheel arch starts 2 cm above it: with the sill at 0.25 and
                // the arch at 0.40 it begins at 0.42, not 0.31.
                var low = MathF.Max(car.Sill + 0.06f, car.ArchAt(z) + 0.02f);
                shaper.With(Trim).Quad(new Vector3(side, low, z - 0.006f), new Vector3(side, car.TopAt(z) - 0.06f, z - 0.006f),
                    new Vector3(side, car.TopAt(z) - 0.06f, z + 0.006f), new Vector3(side, low, z + 0.006f));
            }
            Trimmings.DrawArches(shaper, car, Outline);
            // Skips the foremost gap and puts a handle 16 cm ahead of each later one. Doors must
            // therefore run from front to rear and have at least one entry.
            foreach (var z in car.Doors[1..])
                shaper.With(Trim).Box(new Vector3(side, car.TopAt(z) - 0.14f, z + 0.16f), new Vector3(0.03f, 0.03f, 0.15f), 0.008f);
            Trimmings.DrawMirror(shaper, car, 1, Paint.Item1, Paint.Item2);
        }
        shaper.Place = Matrix4x4.Identity;
    }

    void BuildPlates()
    {
        // The plate depends on the name alone: a name of five letters starting with Se gives SE
        // 302. A name shorter than two characters throws.
        var text = car.Name[..2].ToUpperInvariant() + " " + (117 + car.Name.Length * 37);
        foreach (var way in new[] { 1, -1 })
        {
            Trimmings.DrawPlate(shaper, car, way);
            var place = new Vector3(0, car.Sill + Trimmings.PlateHeight, (way > 0 ? car.Front : car.Rear) + way * 0.007f);
            if (detail == Detail.Near)
                shaper.With(Trim).Letters(text, place, new Vector3(-way, 0, 0), Vector3.UnitY, 0.075f);
        }
        if (!car.Extras.HasFlag(CarExtras.RoundLamps))
            return;
        foreach (var way in new[] { 1, -1 })
        {
            // Tips the lathe's axis from up to forward, then turns it about 13 degrees outwards,
            // and only then moves it into place.
            shaper.Place = Matrix4x4.CreateRotationX(MathF.PI / 2) * Matrix4x4.CreateRotationY(way * 0.22f)
                * Matrix4x4.CreateTranslation(way * car.HalfWidth * 0.58f, 0.60f, car.Front - 0.16f);
            shaper.With(Rims, SurfaceKind.Metal).Lathe(default, 14, (0.145f, -0.06f), (0.145f, 0.05f), (0.125f, 0.055f));
            (shaper.Color, shaper.Surface) = CarLights.Front(drives);
            shaper.Lathe(default, 14, (0.125f, 0.05f), (0.07f, 0.075f), (0, 0.08f));
        }
        shaper.Place = Matrix4x4.Identity;
    }

    /// <summary>
    /// Replaces the lamp cells that the lower body lacks at Far. Cars with round lamps get these
    /// boxes too, because BuildPlates doesn't run at that level.
    /// </summary>
    void BuildFarLamps()
    {
        foreach (var x in new[] { -0.6f, 0.6f })
        {
            (shaper.Color, shaper.Surface) = CarLights.Front(drives);
            shaper.Box(new Vector3(x * car.HalfWidth, 0.62f, car.Front - 0.14f), new Vector3(0.3f, 0.12f, 0.1f));
            (shaper.Color, shaper.Surface) = CarLights.Rear(drives);
            shaper.Box(new Vector3(x * car.HalfWidth, 0.72f, car.Rear + 0.10f), new Vector3(0.3f, 0.12f, 0.1f));
        }
    }

    void BuildExtras()
    {
        var round = detail == Detail.Near ? 0.02f : 0;
        // Centre of the roof, 6 cm above it, from which the taxi sign and the police light bar are
        // placed.
        var top = new Vector3(0, car.Height + 0.06f, (car.Roof.X + car.Roof.Y) / 2);
        if (car.Extras.HasFlag(CarExtras.Taxi))
        {
            shaper.With(Paints.LampLight, glow: 220).Box(top + new Vector3(0, 0.05f, 0), new Vector3(0.5f, 0.15f, 0.2f), round);
            if (detail == Detail.Near)
                shaper.With(Trim).Letters("TAXI", top + new Vector3(0, 0.05f, 0.103f), -Vector3.UnitX, Vector3.UnitY, 0.1f)
                    .Letters("TAXI", top + new Vector3(0, 0.05f, -0.103f), Vector3.UnitX, Vector3.UnitY, 0.1f);
            if (detail <= Detail.Middle)
                BuildChecks();
        }
        if (car.Extras.HasFlag(CarExtras.Police))
        {
            shaper.With(Trim).Box(top, new Vector3(1.1f, 0.06f, 0.24f));
            // Beacon is the place of the blue light; the red one is its mirror image across the
            // centre line.
            shaper.With(0xE23B33, SurfaceKind.Lamp).Box(car.Beacon * new Vector3(-1, 1, 1), new Vector3(0.4f, 0.11f, 0.22f), round);
            shaper.With(0x2D5BE3, SurfaceKind.Lamp).Box(car.Beacon, new Vector3(0.4f, 0.11f, 0.22f), round);
            if (detail <= Detail.Middle)
                BuildPoliceDoors();
        }
        if (car.Extras.HasFlag(CarExtras.Wing))
        {
            (shaper.Color, shaper.Surface) = Paint;
            // The heights are fixed and don't follow the car's shape. The struts reach from 0.91
            // to 1.13 and so end inside the board.
            shaper.Box(new Vector3(0, 1.13f, car.Rear + 0.12f), new Vector3(1.6f, 0.04f, 0.3f), round / 2);
            foreach (var x in new[] { -0.55f, 0.55f })
                shaper.Box(new Vector3(x, 1.02f, car.Rear + 0.16f), new Vector3(0.05f, 0.22f, 0.14f));
        }
        if (car.Extras.HasFlag(CarExtras.Bed))
        {
            // The bed runs from 8 cm behind the cabin to 12 cm before the tail, at the height of
            // the top edge 1.5 m behind the middle.
            var front = car.Base.Y - 0.08f;
            var rear = car.Rear + 0.12f;
            shaper.With(Trim).Box(new Vector3(0, car.TopAt(-1.5f) + 0.02f, (front + rear) / 2),
                new Vector3(car.HalfWidth * 1.66f, 0.08f, front - rear));
            // The crate's underside is 5 cm above the top edge and the bed's surface 6 cm, so it
            // sinks in by 1 cm.
            if (detail <= Detail.Middle)
                shaper.With(0xC98B4A).Box(new Vector3(-0.3f, car.TopAt(-1.5f) + 0.2f, -1.2f), new Vector3(0.6f, 0.3f, 0.5f), round);
        }
    }

    void BuildChecks()
    {
        const float size = 0.09f;
        foreach (var way in new[] { 1, -1 })
        {
            shaper.Place = Matrix4x4.CreateScale(way, 1, 1);
            // Squares alternate between two rows while moving back: the first spans 0.60 to 0.51
            // at height 0.60, the second 0.51 to 0.42 at height 0.69. The last ends at -0.84.
            for (var i = 0; i < 16; i++)
            {
                var (z, y, x) = (0.6f - i * size, 0.60f + i % 2 * size, car.HalfWidth + 0.005f);
                shaper.With(Trim).Quad(new Vector3(x, y, z - size), new Vector3(x, y + size, z - size), new Vector3(x, y + size, z),
                    new Vector3(x, y, z));
            }
        }
        shaper.Place = Matrix4x4.Identity;
    }

    void BuildPoliceDoors()
    {
        foreach (var way in new[] { 1, -1 })
        {
            var x = way * (car.HalfWidth + 0.004f);
            var from = car.Doors[0];
            var to = car.Doors[^1] + 0.08f;
            // Each flank gets a side of its own instead of a mirrored Place, which would reverse
            // the lettering. The width is positive only if Doors runs from front to rear.
            var side = Side.At(new Vector3(x, 0, (from + to) / 2), new Vector3(way, 0, 0), from - to);
            shaper.With(Paints.Trim, SurfaceKind.Paint).Rect(side, 0, car.Sill + 0.06f, side.Width, car.TopAt(0) - 0.07f);
            shaper.With(0x1F2C44).Letters("POLICE", side[side.Width / 2, 0.58f, 0.004f], side.Right, Vector3.UnitY, 0.2f);
        }
    }

    static (Color32, Surface) Look(int rgb, SurfaceKind kind = SurfaceKind.Matte, byte glow = 0) =>
        (Color32.Rgb(rgb), new Surface(kind, 0, glow));

    /// <summary>
    /// The last point pairs with the first, because the ring is closed.
    /// </summary>
    static Vector3 Middle(Vector3[] ring, int at) => (ring[at] + ring[(at + 1) % ring.Length]) / 2;
}
