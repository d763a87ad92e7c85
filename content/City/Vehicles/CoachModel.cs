/*
 * Builds each vehicle in a single pass: a public maker hands a drawing step to Make, which creates
 * one Shaper, lets the step fill it and bakes the occlusion into the finished mesh. Draw is the
 * shared core. It cuts an upright outline at the ends of windows, doors and wheel arches, stacks
 * it into rings from sill to roof, and gives each face one look by its row and its middle. Parts
 * that a CoachShape doesn't describe, such as the lorry's load body or the tram's joint, are added
 * to the same Shaper by the maker's step.
 */
namespace City.Vehicles;

/// <summary>Makes the meshes of vans, buses, trams and lorries, parked or in the traffic.</summary>
sealed class CoachModel(Shaper shaper, Detail detail, bool drives)
{
    /// <summary>
    /// A field, because the static step in MakeLorry reads model.drives, and a constructor
    /// parameter can't be reached through an instance.
    /// </summary>
    readonly bool drives = drives;

    internal const float LorryWheel = 0.48f;

    const int Trim = 0x23272E, Glass = 0x2F4858;

    internal static readonly float[] LorryAxles = [2.7f, -1.9f, -2.9f];

    internal static MeshData MakeVan(Detail detail, bool drives = false) =>
        Make(detail, (model, _) => model.Draw(CoachShape.Van), drives);

    internal static MeshData MakeBus(Detail detail, bool drives = false) => Make(detail, (model, shaper) =>
    {
        model.Draw(CoachShape.Bus);
        foreach (var z in new[] { -2.5f, 2 })
            shaper.With(0xD9CDB8).Box(new Vector3(0, 3.1f, z), new Vector3(1.5f, 0.2f, 2), detail == Detail.Near ? 0.06f : 0, open: true);
    }, drives);

    /// <summary>
    /// Makes half of a tram, around the middle between its bogies. The rear half is the same turned round, and has the joint.
    /// </summary>
    internal static MeshData MakeTram(Detail detail, bool isRear) => Make(detail, (model, shaper) =>
    {
        // Turns first, then moves, so that z = 0 ends up midway between the bogies: in the front
        // half, those at 2.2 and 7.0 in the shape come to -2.4 and 2.4.
        shaper.Place = Matrix4x4.CreateRotationY(isRear ? MathF.PI : 0)
            * Matrix4x4.CreateTranslation(0, 0, isRear ? CoachShape.TramMiddle : -CoachShape.TramMiddle);
        model.Draw(CoachShape.TramHalf, isRear);
        shaper.With(0xD9CDB8).Box(new Vector3(0, 3.35f, 4.5f), new Vector3(1.5f, 0.2f, 3), detail == Detail.Near ? 0.06f : 0, open: true);
        shaper.With(Trim);
        foreach (var bogie in new[] { -CoachShape.TramBogie, CoachShape.TramBogie })
            shaper.Box(new Vector3(0, 0.25f, CoachShape.TramMiddle + bogie), new Vector3(1.9f, 0.4f, 1.8f));
        // The joint bridges the gap between the halves, which both end 0.4 m from the tram's
        // middle. The six near folds reach from 0.46 to -0.66, the single box from 0.45 to -0.65.
        if (isRear)
            for (var i = 0; i < (detail == Detail.Near ? 6 : 1); i++)
                shaper.Box(new Vector3(0, 1.75f, detail == Detail.Near ? 0.4f - i * 0.2f : -0.1f),
                    new Vector3(2.2f, 2.8f, detail == Detail.Near ? 0.12f : 1.1f));
        else if (detail <= Detail.Middle)
            shaper.Tube(3, 0.03f, 0.03f, new Vector3(0, 3.4f, 2), new Vector3(0, 4.1f, 2.9f), new Vector3(0, 4.8f, 2.1f))
                .Box(new Vector3(0, 4.8f, 2.1f), new Vector3(1.3f, 0.04f, 0.1f));
    }, drives: true);

    internal static MeshData MakeLorry(Detail detail, bool drives = false) => Make(detail, (model, shaper) =>
    {
        model.Draw(CoachShape.LorryCab);
        var body = new Vector3(0, 2.05f, -1);
        shaper.With(0xF3EFE4).Box(body, new Vector3(2.4f, 2.6f, 5.4f), detail == Detail.Near ? 0.05f : 0);
        shaper.With(Trim).Box(new Vector3(0, 0.6f, 0), new Vector3(1.5f, 0.4f, 7));
        foreach (var way in new[] { 1, -1 })
        {
            // Lies 5 mm outside the wall at 1.2, so that the band and the letters don't share its
            // plane and flicker.
            var side = Side.At(body + new Vector3(way * 1.205f, -1.3f, 0), new Vector3(way, 0, 0), 5.4f);
            shaper.With(Paints.Teal).Rect(side, 0.05f, 0.4f, 5.35f, 0.9f);
            if (detail == Detail.Near)
                shaper.Letters("CITY FREIGHT", side[2.7f, 1.8f], side.Right, Vector3.UnitY, 0.42f);
        }
        foreach (var x in new[] { -0.95f, 0.95f })
        {
            (shaper.Color, shaper.Surface) = CarLights.Rear(model.drives);
            shaper.Box(new Vector3(x, 0.68f, -3.6f), new Vector3(0.3f, 0.14f, 0.2f));
        }
        model.DrawWheels(LorryAxles, LorryWheel, CoachShape.LorryCab.HalfWidth);
    }, drives);

    static MeshData Make(Detail detail, Action<CoachModel, Shaper> draw, bool drives = false)
    {
        var shaper = new Shaper();
        draw(new CoachModel(shaper, detail, drives), shaper);
        return Occlusion.Bake(shaper.ToMesh(), reach: 1.1f);
    }

    void Draw(CoachShape coach, bool isRear = false)
    {
        var plan = new Plan(coach.Front, coach.Rear, coach.HalfWidth, coach.Corner, 0.10f, detail == Detail.Near ? 3 : 1);
        var isRough = detail >= Detail.Far;
        // Shares of the height between sill and roof. Strip n lies between rows n and n + 1, so
        // glass and lamps below are indices into this list and must change with it. On a bus,
        // strip 4 runs from 1.27 to 2.62 m.
        Shell.Row[] rows = isRough
            ? [new(0), new(coach.GlassBottom), new(.86f), new(1, 0, .1f)]
            : [new(0), new(.04f), new(coach.GlassBottom * .45f), new(coach.GlassBottom * .8f), new(coach.GlassBottom), new(.86f),
                new(.955f, 0, .015f), new(1, 0, .12f)];
        var glass = isRough ? 1 : 4;
        var lamps = isRough ? -1 : 2;
        var cuts = coach.Windows.Concat(coach.Doors).SelectMany(span => new[] { span.X, span.Y });
        // Five cuts per arch, 45 degrees apart: a bus axle at 3.35 gives 3.91, 3.75, 3.35, 2.95
        // and 2.79. The 0.08 must equal the room in ArchAt, or the cuts miss the ends of the arch.
        if (!isRough)
            cuts = cuts.Concat(coach.Axles.SelectMany(axle => Enumerable.Range(0, 5)
                .Select(i => axle + (coach.Wheel + 0.08f) * MathF.Cos(MathF.PI * i / 4))));
        var points = plan.Points([.. cuts.Select(plan.ShareOf).Where(share => share is > 0 and < 1).Distinct().Order()]);
        var rings = Shell.Rings(points, points, rows, (place, row, index) =>
        {
            // On the sides, points below the arch move up to it, and 12 mm per row keep them
            // apart: above a bus axle, rows 0 to 2 go to 1.04, 1.052 and 1.064.
            var height = coach.Sill + (coach.Height - coach.Sill) * row.T;
            return MathF.Abs(place.X) > coach.HalfWidth * 0.9f ? MathF.Max(height, coach.ArchAt(place.Y) + 0.012f * index) : height;
        }, 0.04f);
        // Leaning comes after the rings, so the outline in points stays upright and the tests
        // below treat all rows alike. A ring beyond the last row leans as the roof does.
        for (var r = 0; r < rings.Length; r++)
            foreach (ref var point in rings[r].AsSpan())
                point.Z = coach.Leaning(point.Z, rows[Math.Min(r, rows.Length - 1)].T);
        // Vehicles for passengers are lit inside at night.
        var lamplight = (byte)(coach.Sign != "" ? 1 : 0);
        shaper.Loft(rings, closed: true, (row, at) =>
        {
            var middle = (points[at] + points[(at + 1) % points.Length]) / 2;
            var isFront = middle.Y > plan.SideFront;
            var isSide = !isFront && middle.Y > plan.SideRear;
            // Door glass reaches from strip 1 up to the window strip, on the +X side or, on rails,
            // on both. Elsewhere the same span falls through to the next test and becomes a
            // window.
            if (isSide && row > 0 && row <= glass && coach.Doors.Any(door => middle.Y > door.X && middle.Y < door.Y)
                && (middle.X > 0 || coach.IsOnRails))
                return Look(Glass, SurfaceKind.Glass);
            if (row == glass && (isFront && MathF.Abs(middle.X) < coach.HalfWidth - coach.Corner * 0.4f || isSide
                && coach.Windows.Concat(coach.Doors).Any(window => middle.Y > window.X && middle.Y < window.Y)))
                return Look(Glass, SurfaceKind.Glass, lamplight);
            // The front of the turned tram half is the tail of the tram, so it gets rear lights.
            if (row == lamps && !isSide && MathF.Abs(middle.X) > (coach.HalfWidth - coach.Corner) * Plan.LampCut)
                return isFront && !isRear ? CarLights.Front(drives) : CarLights.Rear(drives);
            return row == lamps && isFront || row == 0 && !isRough ? Look(Trim)
                : Look(row < glass ? coach.Lower : coach.Upper, SurfaceKind.Paint, slot: (byte)(coach.IsPainted ? 1 : 0));
        });
        if (coach.Sign != "" && detail <= Detail.Middle)
        {
            var place = new Vector3(0, coach.Sill + (coach.Height - coach.Sill) * 0.91f, coach.Front - coach.LeanAt(0.9f) + 0.02f);
            shaper.With(Trim).Box(place, new Vector3(1.5f, 0.24f, 0.08f));
            if (detail == Detail.Near)
                shaper.With(Paints.Marigold, glow: 230)
                    .Letters(coach.Sign, place + new Vector3(0, 0, 0.045f), -Vector3.UnitX, Vector3.UnitY, 0.14f);
        }
        // The lorry's cab and the tram half have no axles and end here, since Axles[0] below would
        // fail. MakeLorry draws its wheels itself, from LorryAxles.
        if (coach.Axles.Length == 0)
            return;
        shaper.With(0x14171C).Box(new Vector3(0, coach.Sill + 0.3f, (coach.Axles[0] + coach.Axles[^1]) / 2),
            new Vector3(coach.HalfWidth * 1.6f, 0.55f, coach.Axles[0] - coach.Axles[^1] + 1.3f));
        DrawWheels(coach.Axles, coach.Wheel, coach.HalfWidth);
    }

    void DrawWheels(float[] axles, float radius, float halfWidth)
    {
        // A driving vehicle has wheels in this mesh only from Detail.Far on.
        if (drives && detail < Detail.Far)
            return;
        var sides = detail switch { Detail.Near => 14, Detail.Middle => 9, _ => 6 };
        foreach (var z in axles)
            foreach (var way in new[] { 1, -1 })
            {
                var kept = shaper.Place;
                // Lays the lathe's axis along x, pointing outwards on both sides, and lifts it by
                // the radius so that the tyre touches height 0. The tyre ends 3 cm inside the
                // body's side: 0.3 minus 0.27.
                shaper.Place = Matrix4x4.CreateRotationZ(-MathF.PI / 2 * way)
                    * Matrix4x4.CreateTranslation(way * (halfWidth - 0.3f), radius, z) * kept;
                shaper.With(Trim).Lathe(default, sides, (radius, 0), (radius, 0.27f), (radius * 0.62f, 0.27f));
                shaper.With(0xC9CED6, SurfaceKind.Metal).Lathe(default, sides, (radius * 0.62f, 0.26f), (radius * 0.2f, 0.22f), (0, 0.26f));
                shaper.Place = kept;
            }
    }

    static (Color32, Surface)? Look(int rgb, SurfaceKind kind = SurfaceKind.Matte, byte glow = 0, byte slot = 0) =>
        (Color32.Rgb(rgb), new Surface(kind, slot, glow));
}
