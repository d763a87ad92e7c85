/*
 * Turns a CarShape into one mesh for each part. Make runs Build and then Finish on a private
 * instance. Build makes the walls as grids of cells, a tub and a house or a single coach for a
 * van, and a callback assigns each cell to a part; details are then drawn into the same shapers.
 * Finish bakes the shade while all parts still share the car's coordinates, and only then moves
 * them to their pivots. Loops and sums over CarPart rely on the order of that enum. X points
 * right, Y up and Z forward.
 */
namespace City.Vehicles;

/// <summary>
/// Makes the parts of a drivable car: doors, bonnet and boot that open, transparent panes, and the interior behind them. The paint is slot
/// 1, a light roof or doors use slot 2, any other roof uses slot 8, and each lamp has a slot of its own.
/// </summary>
sealed class CarBody
{
    const int Trim = 0x23272E, Dark = 0x14171C, Glass = 0x2F4858, Rims = 0xC9CED6;

    /// <summary>Least brightness of parts that open, since players see their inner side.</summary>
    const byte LeastOpen = 140;

    static readonly Color32 white = new(255, 255, 255), lining = Color32.Rgb(0x4A4540);

    /// <summary>
    /// Rows of the lower body's wall, from the sill up. The last row is the inner edge of the strip on which the windows stand.
    /// </summary>
    static readonly Shell.Row[] tubRows = [new(0, 0, .05f), new(0, .05f, .012f), new(.42f), new(.70f), new(1, -.055f, .012f),
        new(1, -.016f, .032f), new(1, 0, .075f), new(1, 0, .105f)];

    /// <summary>
    /// Rows of the upper body, from the foot up. MakeHouse tests them by index: 0 is the belt, 1
    /// and 2 hold panes and posts, 3 is the frame and the rest is roof. A row inserted here shifts
    /// those numbers.
    /// </summary>
    static readonly Shell.Row[] houseRows = [new(0), new(.07f), new(.50f, 0, -.018f), new(.88f), new(.965f, 0, .012f), new(1, 0, .07f)];

    readonly CarShape car;
    readonly Plan plan;
    /// <summary>
    /// Z limits of the cabin: cells ahead of cowl lie at the bonnet, cells behind trunk at the boot
    /// or load bed.
    /// </summary>
    readonly float cowl, trunk;
    /// <summary>
    /// Filled on first use by the indexer, so a part that is never asked for gets no mesh.
    /// </summary>
    readonly Dictionary<CarPart, Shaper> shapers = [];

    CarBody(CarShape car)
    {
        this.car = car;
        plan = new Plan(car.Front, car.Rear, car.HalfWidth, car.Corner, car.Bow, 3, car.Coach == null ? 0.08f : 0);
        cowl = car.Base.X + 0.01f;
        // The plan must exist by now. The limit is the rear end of the house or that of the
        // straight side, whichever lies further forward.
        trunk = MathF.Max(car.Base.Y, plan.SideRear) - 0.001f;
    }

    /// <summary>
    /// The open end of the exhaust pipe, which DrawBumpers draws from 0.3 m further forward to this
    /// point.
    /// </summary>
    internal static Vector3 ExhaustOf(CarShape car) => new(car.HalfWidth * 0.55f, car.Sill + 0.02f, car.Rear + 0.07f);

    /// <summary>Returns the meshes of all parts, each relative to its pivot.</summary>
    internal static Dictionary<CarPart, MeshData> Make(CarShape car)
    {
        var body = new CarBody(car);
        body.Build();
        return body.Finish();
    }

    /// <summary>Returns the pivot of a part. Parts that open have it at their hinge, all others on the ground between the axles.</summary>
    internal static Vector3 PivotOf(CarShape car, CarPart part)
    {
        // The part itself is tested here, panes included, because the switch below sees only its
        // holder. A pane in a door thus gets the door's hinge on the correct side.
        var side = part is CarPart.DoorFR or CarPart.DoorRR or CarPart.PaneFR or CarPart.PaneRR ? 1 : -1;
        return part.Holder() switch
        {
            CarPart.DoorFL or CarPart.DoorFR => new Vector3(side * (car.HalfWidth - 0.04f), car.Sill, car.Doors[0]),
            CarPart.DoorRL or CarPart.DoorRR => new Vector3(side * (car.HalfWidth - 0.04f), car.Sill, car.Doors[1]),
            CarPart.Bonnet => new Vector3(0, car.TopAt(car.Base.X), car.Base.X),
            // A tailgate folds down.
            CarPart.Boot when car.Extras.HasFlag(CarExtras.Bed) => new Vector3(0, car.Sill + 0.32f, car.Rear + 0.06f),
            CarPart.Boot when car.Coach != null => new Vector3(0, car.Height * 0.94f, car.Rear + 0.05f),
            CarPart.Boot => new Vector3(0, car.TopAt(car.Base.Y), car.Base.Y),
            // A bumper that is torn off at one side hangs on the other.
            CarPart.FrontBumper => new Vector3(-car.HalfWidth * 0.75f, car.Sill + 0.15f, car.Front - 0.2f),
            CarPart.RearBumper => new Vector3(-car.HalfWidth * 0.75f, car.Sill + 0.15f, car.Rear + 0.2f),
            _ => default,
        };
    }

    Shaper this[CarPart part] => shapers.TryGetValue(part, out var known) ? known : shapers[part] = new Shaper();

    /// <summary>
    /// Doors lists Z limits from front to rear, so three limits enclose two doors on each side and
    /// two limits only one.
    /// </summary>
    bool HasRearDoors => car.Doors.Length > 2;

    bool HasBed => car.Extras.HasFlag(CarExtras.Bed);

    void Build()
    {
        // The first skin has the lamps and the last one the windows. A van has a single skin that
        // serves as both.
        Skin[] skins = car.Coach is { } coach ? [MakeCoach(coach)] : [MakeTub(), MakeHouse()];
        var body = this[CarPart.Body];
        // Both skins can add cells to one part: a door gets its panel from the tub and its belt
        // strip from the house, in the same shaper.
        for (var part = CarPart.Body; part <= CarPart.DoorRR; part++)
            foreach (var skin in skins)
                if (skin.Has(part))
                    skin.Draw(this[part], part, part.IsDoor() ? 0.05f : 0.03f, lining);
        // Panes get meshes of their own, apart from the part that holds them, so that Finish can
        // keep them out of the shading.
        for (var pane = CarPart.Windscreen; pane <= CarPart.PaneRR; pane++)
            if (skins[^1].Has(pane))
                skins[^1].DrawPane(this[pane], this[pane.Holder()], pane);
        skins[0].DrawLenses(body);
        Cabin.Draw(body, car, plan);
        DrawArches(body);
        DrawHandles();
        DrawBumpers();
        if (car.Extras.HasFlag(CarExtras.RoundLamps))
            DrawRoundLamps(body);
        DrawExtras(body);
    }

    Skin MakeTub()
    {
        // The upper outline is 5 cm shorter at the front and 3 cm at the rear, so nose and tail
        // lean inwards.
        var upper = plan with { Front = car.Front - 0.05f, Rear = car.Rear + 0.03f };
        // The wall is cut where parts change and along the wheel arches. A cell belongs to one
        // part as a whole, so without these cuts the edges of doors, bonnet and boot would fall on
        // the nearest other column.
        float[] places = [.. Arch(car.FrontAxle), .. Arch(car.RearAxle), .. car.Doors, cowl, trunk];
        // Shares at or beyond the ends of the side are dropped, as are those within 0.01 of them,
        // which would make very narrow cells.
        var cuts = places.Select(plan.ShareOf).Where(static share => share is > 0.01f and < 0.99f).Order().ToArray();
        var rings = Shell.Rings(plan.Points(cuts), upper.Points(cuts), tubRows, HeightOf, 0.05f);
        return new Skin(rings, (row, at) => TubCell(row, Middle(rings, row, at)));

        // Nine places at equal angles on a half circle: i = 0, 4 and 8 give the front end, the
        // axle and the rear end. They crowd towards the ends, where a round arch is steepest.
        IEnumerable<float> Arch(float axle) => Enumerable.Range(0, 9).Select(i => axle + car.Arch * MathF.Cos(MathF.PI * i / 8));

        // Spreads the rows between the sill and the top of the body, but lifts them above the
        // wheel arch near the sides. With the sill at 0.2, the top at 0.8 and T = 0.42, a row lies
        // at 0.452; under an arch of 0.65, row 2 rises to 0.674. The 12 mm per row keep lifted
        // rows from collapsing into one, and the cap keeps them at most 2 cm above the top.
        float HeightOf(Vector2 place, Shell.Row row, int index)
        {
            var top = car.TopAt(place.Y);
            var arch = MathF.Abs(place.X) > car.HalfWidth * 0.8f ? car.ArchAt(place.Y) : 0;
            return MathF.Min(MathF.Max(car.Sill + (top - car.Sill) * row.T + row.Rise, arch + 0.012f * index), top + 0.02f);
        }
    }

    /// <summary>
    /// Assigns a cell of the lower body to a part, or returns null to leave a hole. The first
    /// matching test wins and later tests rely on earlier ones having returned, so their order
    /// matters.
    /// </summary>
    Skin.Cell? TubCell(int row, Vector3 at)
    {
        const int lamps = 2, shoulder = 5, strip = 6, lid = 7;
        var isAhead = at.Z > cowl;
        var isBehind = at.Z < trunk;
        if (HasBed && isBehind)
            return BedCell(row, at);
        // Between bonnet and boot the lid row stays open, so that the cabin can be seen from
        // above; only a dark ledge remains at its front end. The strip below the windows moves
        // with its door.
        if (row >= strip && !isAhead && !isBehind)
            return row == lid ? at.Z > car.Base.X - 0.3f ? Plain(CarPart.Body, Dark) : null : Plain(DoorAt(at) ?? CarPart.Body, Trim);
        if (row >= shoulder && isAhead)
            return Painted(CarPart.Bonnet);
        // The bumpers begin within the wheel arch, at 0.8 of its radius from the axle.
        var isNose = at.Z > car.FrontAxle + car.Arch * 0.8f;
        var isTail = at.Z < car.RearAxle - car.Arch * 0.8f;
        if (row < lamps && (isNose || isTail))
            return row == 0 ? Plain(isNose ? CarPart.FrontBumper : CarPart.RearBumper, Trim) : Painted(isNose ? CarPart.FrontBumper
                : CarPart.RearBumper);
        if (row == 0)
            return Plain(CarPart.Body, Trim);
        // 0 in the middle of the car and 1 where the rounded corner begins. With a half width of
        // 0.9 and a corner of 0.2, x = 0.35 gives 0.5.
        var across = MathF.Abs(at.X) / (car.HalfWidth - car.Corner);
        // From the shoulder up the boot lid takes the whole width; in the two rows below it ends
        // at the corners.
        if (isBehind && (row >= shoulder || row > lamps && across < 1))
            return Painted(CarPart.Boot);
        // Lamps reach a little way round the corners, but only at the nose and tail, not along the
        // sides.
        if (row == lamps && across < 1.15f && (at.Z > plan.SideFront || at.Z < plan.SideRear))
            return LampCell(at, across);
        // Police doors take paint slot 2, so they can differ from the body.
        return DoorAt(at) is not { } door ? Painted(CarPart.Body)
            : car.Extras.HasFlag(CarExtras.Police) ? new Skin.Cell(door, Color32.Rgb(Paints.Trim), new Surface(SurfaceKind.Paint, 2))
                : Painted(door);
    }

    /// <summary>
    /// Returns the part and colour of a cell in a pick-up's load bed, which is open at the top and has a gate at its end; null for a hole.
    /// </summary>
    Skin.Cell? BedCell(int row, Vector3 at)
    {
        const int sill = 0, lamps = 2, lid = 7;
        if (row == lid)
            return null;
        if (row == sill)
            return Plain(at.Z < car.RearAxle - car.Arch * 0.8f ? CarPart.RearBumper : CarPart.Body, Trim);
        // Only cells at the very end can belong to the gate or the lamps; the side walls of the
        // bed remain body.
        var isEnd = at.Z < plan.SideRear;
        if (row < lamps)
            return Painted(at.Z < car.RearAxle - car.Arch * 0.8f ? CarPart.RearBumper : CarPart.Body);
        var across = MathF.Abs(at.X) / (car.HalfWidth - car.Corner);
        if (isEnd && across < 0.95f)
            return Painted(CarPart.Boot);
        // The lamps sit beside the gate, one row higher than in other cars.
        return isEnd && row == lamps + 1 && across < 1.25f ? LampCell(at, across) : Painted(CarPart.Body);
    }

    /// <summary>
    /// Chooses between lamp and surround for a cell in the lamp row. Z = 0 lies between the axles,
    /// so its sign tells front from rear.
    /// </summary>
    Skin.Cell LampCell(Vector3 at, float across)
    {
        var isFront = at.Z > 0;
        // The wall stays plain paint here because DrawRoundLamps sets separate lamps in front of
        // it.
        if (isFront && car.Extras.HasFlag(CarExtras.RoundLamps))
            return Painted(CarPart.Body);
        // Cells nearer to the middle than LampCut lie between the lamps. At the rear they belong
        // to the boot and open with it.
        if (across < Plan.LampCut)
            return isFront ? Plain(CarPart.Body, Trim) : Painted(CarPart.Boot);
        // At the front the cell is only a housing under glass, while at the rear it is the lamp
        // itself, with a slot for its side.
        return isFront ? new Skin.Cell(CarPart.Body, CarLights.Housing, new Surface(SurfaceKind.Glass))
            : new Skin.Cell(CarPart.Body, Color32.Rgb(Paints.RearLight), new Surface(SurfaceKind.Lamp, LampSlots.Of(isFront, at.X > 0)));
    }

    Skin MakeHouse()
    {
        var lower = new Plan(car.Base.X, car.Base.Y, car.Base.Z, 0.13f, 0.10f, 2);
        var upper = new Plan(car.Roof.X, car.Roof.Y, car.Roof.Z, 0.13f, 0.06f, 2);
        // Door limits within 20 cm of the ends of the side get no post, since the corner there
        // already has one.
        float[] posts = [.. car.Doors.Where(z => z < lower.SideFront - 0.2f && z > lower.SideRear + 0.2f)];
        // Two cuts make a post 6 cm wide: a limit at z = 0.10 gives cuts at 0.13 and 0.07. The
        // shares are sorted afterwards, since the pairs come in order of Z.
        var cuts = posts.SelectMany(static z => new[] { z + 0.03f, z - 0.03f }).Select(lower.ShareOf).Order().ToArray();
        // The house starts 2 cm below the top of the tub, so that no gap shows between them.
        var foot = car.TopAt(0) - 0.02f;
        var rings = Shell.Rings(lower.Points(cuts), upper.Points(cuts), houseRows, (_, row, _) => foot + (car.Height - foot) * row.T,
            0.035f);
        return new Skin(rings, (row, at) =>
        {
            const int belt = 0, frame = 3;
            // Panes are assigned to a side by their lower edge, because the upper edge leans inwards.
            var below = Middle(rings, 0, at) with { Y = 0 };
            // Narrow cells are posts: the 6 cm ones at doors and those in the corners. The bowed
            // windscreen may also have narrow cells, so cells ahead of the side and away from its
            // corners are exempt.
            var width = Vector3.Distance(rings[0][at], rings[0][(at + 1) % rings[0].Length]);
            var isPost = width < 0.16f && !(below.Z > lower.SideFront && MathF.Abs(below.X) < car.Base.Z - 0.065f);
            if (row >= frame)
                return row == frame ? Painted(CarPart.Body) : car.Extras.HasFlag(CarExtras.LightRoof)
                    ? new Skin.Cell(CarPart.Body, Color32.Rgb(Paints.Cream), new Surface(SurfaceKind.Paint, 2))
                    : new Skin.Cell(CarPart.Body, white, new Surface(SurfaceKind.Paint, 8));
            // Posts get no door, so they stay on the body when a door opens.
            var door = below.Z < lower.SideFront && below.Z > lower.SideRear && !isPost ? DoorAt(below) : null;
            if (row == belt)
                return Plain(door ?? CarPart.Body, Trim);
            if (isPost)
                return below.Z < lower.SideFront && below.Z > lower.SideRear ? Plain(CarPart.Body, Trim) : Painted(CarPart.Body);
            return new Skin.Cell(PaneAt(below, door, lower), Color32.Rgb(Glass), new Surface(SurfaceKind.Glass));
        });
    }

    /// <summary>Makes the body of a van, with the same walls as the closed model.</summary>
    Skin MakeCoach(CoachShape coach)
    {
        const int lamps = 2, bonnet = 3, glass = 4;
        // The lower rows are fractions of the height at which the glass begins, so the windows
        // keep their row index for any coach.
        Shell.Row[] rows = [new(0), new(.04f), new(coach.GlassBottom * .45f), new(coach.GlassBottom * .8f), new(coach.GlassBottom),
            new(.86f),
            new(.955f, 0, .015f), new(1, 0, .12f)];
        var cuts = car.Doors.Concat(new[] { car.FrontAxle, car.RearAxle }.SelectMany(axle => Enumerable.Range(0, 9)
            .Select(i => axle + car.Arch * MathF.Cos(MathF.PI * i / 8))));
        var points = plan.Points([.. cuts.Select(plan.ShareOf).Where(static share => share is > 0.01f and < 0.99f).Order()]);
        // The same outline is used below and above, so the walls rise upright at first; the loop
        // below makes them lean.
        var rings = Shell.Rings(points, points, rows, (place, row, index) =>
        {
            var height = car.Sill + (car.Height - car.Sill) * row.T;
            return MathF.Abs(place.X) > car.HalfWidth * 0.9f ? MathF.Max(height, car.ArchAt(place.Y) + 0.012f * index) : height;
        }, 0.04f);
        // The points are moved in place, after the heights are set. Rings beyond the last row lean
        // as much as that row.
        for (var row = 0; row < rings.Length; row++)
            foreach (ref var point in rings[row].AsSpan())
                point.Z = coach.Leaning(point.Z, rows[Math.Min(row, rows.Length - 1)].T);
        return new Skin(rings, (row, at) =>
        {
            // Uses the upright outline, not the leaning rings, so that a cell's part doesn't
            // depend on how far the front leans.
            var middle = (points[at] + points[(at + 1) % points.Length]) / 2;
            var place = new Vector3(middle.X, 0, middle.Y);
            var (isFront, isRear) = (middle.Y > plan.SideFront, middle.Y < plan.SideRear);
            var isWide = MathF.Abs(middle.X) < car.HalfWidth - car.Corner * 0.4f;
            if (row < lamps && (isFront || isRear))
                return row == 0 ? Plain(isFront ? CarPart.FrontBumper : CarPart.RearBumper, Trim) : Cream(isFront ? CarPart.FrontBumper
                    : CarPart.RearBumper);
            if (row == 0)
                return Plain(CarPart.Body, Trim);
            if (isFront)
                return row switch
                {
                    lamps => LampCell(place, MathF.Abs(middle.X) / (car.HalfWidth - car.Corner)),
                    bonnet => Cream(CarPart.Bonnet),
                    glass when isWide => new Skin.Cell(CarPart.Windscreen, Color32.Rgb(Glass), new Surface(SurfaceKind.Glass)),
                    _ => Cream(CarPart.Body),
                };
            // Above the row over the glass all is body. Below that the boot fills the width
            // between the corners, and the corners hold the lamps.
            if (isRear)
                return row > glass + 1 ? Cream(CarPart.Body) : MathF.Abs(middle.X) < car.HalfWidth - car.Corner ? Cream(CarPart.Boot)
                    : row == lamps ? LampCell(place, 1) : Cream(CarPart.Body);
            // Doors end with the glass row; the wall above them stays on the body.
            var door = row <= glass ? DoorAt(place) : null;
            return door is { } part && row == glass
                ? new Skin.Cell(part - CarPart.DoorFL + CarPart.PaneFL, Color32.Rgb(Glass), new Surface(SurfaceKind.Glass))
                    : Cream(door ?? CarPart.Body);
        });

        // Vans have the same cream colour here as in their distant model.
        static Skin.Cell Cream(CarPart part) => new(part, Color32.Rgb(Paints.Cream), new Surface(SurfaceKind.Paint, 1));
    }

    /// <summary>
    /// Doors and their panes have the same order in the enum, so the distance from DoorFL is also
    /// that from PaneFL: the second door gives the second pane. Without a door, the position along
    /// the car decides.
    /// </summary>
    static CarPart PaneAt(Vector3 at, CarPart? door, Plan lower) => door switch
    {
        { } part => part - CarPart.DoorFL + CarPart.PaneFL,
        null when at.Z > lower.SideFront => CarPart.Windscreen,
        null when at.Z < lower.SideRear => CarPart.RearWindow,
        null => at.X > 0 ? CarPart.SideWindowRight : CarPart.SideWindowLeft,
    };

    /// <summary>
    /// Returns the door at a place, or null in the middle of the car, ahead of the first door or
    /// behind the last. Height is ignored, so tub, house and the taxi's checks can share it. The
    /// width of the house sets the limit, so walls of both tub and house pass.
    /// </summary>
    CarPart? DoorAt(Vector3 at)
    {
        if (MathF.Abs(at.X) < car.Base.Z * 0.8f || at.Z > car.Doors[0] + 0.04f || at.Z < car.Doors[^1])
            return null;
        var isRear = HasRearDoors && at.Z < car.Doors[1];
        // Each right door follows its left one in the enum.
        return (isRear ? CarPart.DoorRL : CarPart.DoorFL) + (at.X > 0 ? 1 : 0);
    }

    void DrawArches(Shaper body)
    {
        foreach (var way in new[] { 1, -1 })
        {
            // A scale of -1 mirrors the drawing to the left side.
            body.Place = Matrix4x4.CreateScale(way, 1, 1);
            Trimmings.DrawArches(body, car, plan);
        }
        // The shaper is shared with later steps, which expect to draw in the car's own
        // coordinates.
        body.Place = Matrix4x4.Identity;
    }

    void DrawHandles()
    {
        var side = car.HalfWidth + 0.004f;
        foreach (var way in new[] { 1, -1 })
        {
            for (var i = 1; i < car.Doors.Length; i++)
            {
                // The rear edge of door i; the outer handle sits 16 cm ahead of it, at the end
                // away from the hinge.
                var z = car.Doors[i];
                var door = this[(i > 1 ? CarPart.DoorRL : CarPart.DoorFL) + (way > 0 ? 1 : 0)];
                door.With(Trim).Box(new Vector3(way * side, car.TopAt(z) - 0.14f, z + 0.16f), new Vector3(0.03f, 0.03f, 0.15f), 0.008f);
                // The inner side of the door: an armrest and a handle.
                door.With(0x3A3835).Box(new Vector3(way * (car.HalfWidth - 0.085f), car.Sill + 0.42f, z + 0.38f),
                    new Vector3(0.07f, 0.05f, 0.42f), 0.015f);
            }
            // Mirrors are drawn into the front doors and so swing with them.
            Trimmings.DrawMirror(this[way > 0 ? CarPart.DoorFR : CarPart.DoorFL], car, way, white, new Surface(SurfaceKind.Paint, 1));
        }
    }

    /// <summary>
    /// Plates and reversing lamps are drawn into the bumpers and come off with them, whereas the
    /// exhaust stays on the body.
    /// </summary>
    void DrawBumpers()
    {
        Trimmings.DrawPlate(this[CarPart.FrontBumper], car, 1);
        Trimmings.DrawPlate(this[CarPart.RearBumper], car, -1);
        foreach (var x in new[] { -0.36f, 0.36f })
            this[CarPart.RearBumper].With(0xFFFFFF, SurfaceKind.Lamp, LampSlots.Reverse)
                .Box(new Vector3(x, car.Sill + Trimmings.PlateHeight, car.Rear + 0.05f), new Vector3(0.14f, 0.06f, 0.1f));
        this[CarPart.Body].With(Rims, SurfaceKind.Metal)
            .Tube(7, 0.032f, 0.032f, ExhaustOf(car) + new Vector3(0, 0, 0.3f), ExhaustOf(car));
    }

    void DrawRoundLamps(Shaper body)
    {
        foreach (var way in new[] { 1, -1 })
        {
            // The factors apply from left to right: tip the axis from up to forward, turn it
            // outwards by 0.22 radians (about 13 degrees), then move it to its place on the nose.
            body.Place = Matrix4x4.CreateRotationX(MathF.PI / 2) * Matrix4x4.CreateRotationY(way * 0.22f)
                * Matrix4x4.CreateTranslation(way * car.HalfWidth * 0.58f, 0.60f, car.Front - 0.16f);
            body.With(Rims, SurfaceKind.Metal).Lathe(default, 14, (0.145f, -0.06f), (0.145f, 0.05f), (0.125f, 0.055f));
            body.With(Paints.LampLight, SurfaceKind.Lamp, LampSlots.Of(isFront: true, way > 0))
                .Lathe(default, 14, (0.125f, 0.05f), (0.07f, 0.075f), (0, 0.08f));
        }
        body.Place = Matrix4x4.Identity;
    }

    void DrawExtras(Shaper body)
    {
        var top = new Vector3(0, car.Height + 0.06f, (car.Roof.X + car.Roof.Y) / 2);
        if (car.Extras.HasFlag(CarExtras.Taxi))
        {
            var sign = top + new Vector3(0, 0.05f, 0);
            body.With(Paints.LampLight, glow: 220).Box(sign, new Vector3(0.5f, 0.15f, 0.2f), 0.02f);
            // The word is drawn twice with opposite directions, so that it reads correctly from
            // the front and from behind.
            body.With(Trim).Letters("TAXI", sign + new Vector3(0, 0, 0.103f), -Vector3.UnitX, Vector3.UnitY, 0.1f)
                .Letters("TAXI", sign - new Vector3(0, 0, 0.103f), Vector3.UnitX, Vector3.UnitY, 0.1f);
            DrawChecks();
        }
        if (car.Extras.HasFlag(CarExtras.Police))
        {
            body.With(Trim).Box(top, new Vector3(1.1f, 0.06f, 0.24f));
            // Beacon is the place of one lamp; the other is its mirror image in X.
            body.With(0xE23B33, SurfaceKind.Lamp).Box(car.Beacon * new Vector3(-1, 1, 1), new Vector3(0.4f, 0.11f, 0.22f), 0.02f);
            body.With(0x2D5BE3, SurfaceKind.Lamp).Box(car.Beacon, new Vector3(0.4f, 0.11f, 0.22f), 0.02f);
            // The letters run forwards on the right side and backwards on the left, so that
            // neither word is mirrored.
            foreach (var way in new[] { 1, -1 })
                this[way > 0 ? CarPart.DoorFR : CarPart.DoorFL].With(0x1F2C44).Letters("POLICE",
                    new Vector3(way * (car.HalfWidth + 0.008f), 0.58f, (car.Doors[0] + car.Doors[1]) / 2), new Vector3(0, 0, way),
                        Vector3.UnitY, 0.18f);
        }
        if (car.Extras.HasFlag(CarExtras.Wing))
        {
            // The wing is part of the boot lid and opens with it.
            var boot = this[CarPart.Boot];
            (boot.Color, boot.Surface) = (white, new Surface(SurfaceKind.Paint, 1));
            boot.Box(new Vector3(0, 1.13f, car.Rear + 0.12f), new Vector3(1.6f, 0.04f, 0.3f), 0.01f);
            foreach (var x in new[] { -0.55f, 0.55f })
                boot.Box(new Vector3(x, 1.02f, car.Rear + 0.16f), new Vector3(0.05f, 0.22f, 0.14f));
        }
        if (!HasBed)
            return;
        var (front, rear) = (car.Base.Y - 0.06f, car.Rear + 0.12f);
        Trimmings.DrawBoard(body.With(Trim), plan, car.Sill + 0.39f, front, rear, car.HalfWidth * 0.9f, gap: 0.05f);
        // The crate stands on the board: its middle at sill + 0.56 less half its height of 0.34
        // gives sill + 0.39.
        body.With(0xC98B4A).Box(new Vector3(-0.3f, car.Sill + 0.56f, -1.2f), new Vector3(0.6f, 0.34f, 0.5f), 0.02f);
    }

    /// <summary>
    /// Draws a band of squares on the doors of a taxi, 18 on each side from z = 0.78 back to -0.84.
    /// Odd squares are one size higher, which makes the chequered pattern: i = 3 starts at z = 0.51
    /// and y = 0.69.
    /// </summary>
    void DrawChecks()
    {
        const float size = 0.09f;
        foreach (var way in new[] { 1, -1 })
            for (var i = 0; i < 18; i++)
            {
                var (z, y, x) = (0.78f - i * size, 0.60f + i % 2 * size, car.HalfWidth + 0.005f);
                // The test uses the real side, while the square is drawn on the right and mirrored
                // by Place. Squares that miss the doors are left out.
                if (DoorAt(new Vector3(way * x, y, z - size / 2)) is not { } part)
                    continue;
                var door = this[part];
                door.Place = Matrix4x4.CreateScale(way, 1, 1);
                door.With(Trim).Quad(new Vector3(x, y, z - size), new Vector3(x, y + size, z - size), new Vector3(x, y + size, z),
                    new Vector3(x, y, z));
                door.Place = Matrix4x4.Identity;
            }
    }

    /// <summary>Returns the finished meshes. Parts shade each other as in the closed car; glass casts no shade.</summary>
    Dictionary<CarPart, MeshData> Finish()
    {
        var meshes = shapers.ToDictionary(static entry => entry.Key, static entry => entry.Value.ToMesh());
        // Must run before the pivots are subtracted, since parts can shade each other only in
        // shared coordinates.
        Occlusion.Bake([.. meshes.Where(static entry => !entry.Key.IsPane()).Select(static entry => entry.Value)], reach: 1.1f);
        foreach (var (part, mesh) in meshes)
        {
            var pivot = PivotOf(car, part);
            // Alpha holds the brightness. Body and bumpers keep their baked value, while other
            // parts are raised to at least 140: 90 becomes 140 and 200 stays.
            var least = part is CarPart.Body or CarPart.FrontBumper or CarPart.RearBumper ? (byte)0 : LeastOpen;
            foreach (ref var vertex in mesh.Vertices.AsSpan())
            {
                vertex.Position -= pivot;
                vertex.Color = vertex.Color.WithAlpha(Math.Max(vertex.Color.A, least));
            }
        }
        return meshes;
    }

    static Skin.Cell Painted(CarPart part) => new(part, white, new Surface(SurfaceKind.Paint, 1));

    static Skin.Cell Plain(CarPart part, int rgb) => new(part, Color32.Rgb(rgb));

    /// <summary>
    /// Middle of a cell's lower edge. Rings are closed, so the last column joins the first.
    /// </summary>
    static Vector3 Middle(Vector3[][] rings, int row, int at) => (rings[row][at] + rings[row][(at + 1) % rings[row].Length]) / 2;
}
