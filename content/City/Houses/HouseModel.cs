/*
 * Turns a HouseDesign and a level of detail into one mesh, working upwards from the ground floor
 * to the upper floors, roof, tower top and balconies. Make is the way in: the constructor sets up
 * the four sides, Build runs the steps, and the shaper then yields the mesh. The steps share one
 * shaper, whose paint stays in force until it is changed, and one random stream, so their order
 * affects the result. Walls go to slot 1, which lets houses of different colours share the mesh.
 */
namespace City.Houses;

/// <summary>Makes the mesh of a house. Its street front stands on the x axis and looks along z.</summary>
sealed class HouseModel
{
    /// <summary>
    /// The design's variant picks one of these for a flat roof, wrapping around at the end of the
    /// list.
    /// </summary>
    static readonly int[] gravels = [0xC2B8A6, 0xB4B3AC, 0xCDB49A];

    readonly HouseDesign design;
    readonly Detail detail;
    readonly Shaper shaper = new();
    readonly Random random;
    readonly Facade facade;
    readonly Side front, back, left, right;

    HouseModel(HouseDesign design, Detail detail)
    {
        this.design = design;
        this.detail = detail;
        // The seed comes from the design alone, so making the same design again at the same detail
        // repeats the same choices. The width counts in whole metres: 11.5 is cut to 11.
        random = Seeds.For((int)design.Kind * 1000 + design.Variant * 31 + design.Floors, (int)design.Width);
        facade = new Facade(shaper, detail);
        var half = design.Width / 2;
        var depth = design.Style.Depth;
        // The front is centred on the origin and the house reaches back to z = -depth. The
        // design's left flank lies at positive x, as Parcels and ShopDisplay also assume when they
        // turn Facing into a direction to the left.
        front = Side.At(default, Vector3.UnitZ, design.Width);
        back = Side.At(new Vector3(0, 0, -depth), -Vector3.UnitZ, design.Width);
        left = Side.At(new Vector3(half, 0, -depth / 2), Vector3.UnitX, depth);
        right = Side.At(new Vector3(-half, 0, -depth / 2), -Vector3.UnitX, depth);
    }

    internal static MeshData Make(HouseDesign design, Detail detail)
    {
        var model = new HouseModel(design, detail);
        model.Build();
        return model.shaper.ToMesh();
    }

    void Build()
    {
        BuildGround();
        // The wide body of a tower takes three fifths of its floors, rounded down: 18 floors give
        // 54 / 5 = 10, and BuildTower adds the other 8. BuildRoof repeats this sum for the height
        // of the body's roof, so change both together.
        var bodyTop = design.Kind == HouseKind.Tower ? design.Floors * 3 / 5 : design.Floors;
        BuildFloors(1, 0, bodyTop);
        BuildRoof();
        if (design.Kind == HouseKind.Tower)
            BuildTower(bodyTop);
        if (design.Kind == HouseKind.Flats && detail <= Detail.Far)
            BuildBalconies();
    }

    void BuildGround()
    {
        var height = design.GroundHeight;
        new ShopFront(shaper, detail, random).Draw(front, height, design.DoorCell, hasSign: design.IsShop, hasRoom: design.HasRoom,
            hasWings: !ShopRoom.IsWide(design.Room), isShut: design.IsShut);
        // The shop front leaves its own paint in the shaper, so the wall colour has to be set
        // again.
        WallColor();
        // Row 90 is far above the numbers that upper floors use, so the back of the ground floor
        // doesn't repeat the cells of a floor above it.
        facade.Draw(back, 0, 1, height, Columns(back), new Vector2(0.4f, 0.42f), FirstCell(back, 90), isFlat: true);
        if (detail == Detail.Far)
            BuildInside();
        foreach (var (side, isOpen) in Flanks)
            if (isOpen && detail <= Detail.Middle)
                new ShopFront(shaper, detail, random).Draw(side, height, hasShelves: design.IsShop);
            else
            {
                // An open flank comes here too when the detail is coarser than Middle; it then
                // gets a plain wall like a covered one.
                WallColor();
                shaper.Rect(side, 0, 0, side.Width, height, 0, 0.84f, 0.93f);
            }
    }

    /// <summary>
    /// Keeps the sun out of shop windows and rooms. Houses cast the shadow of this level of detail, and only faces turned away from the sun
    /// do so. Sunlit walls aren't, so it would shine through them without this ceiling and these inner sides of the walls above windows.
    /// </summary>
    void BuildInside()
    {
        const float top = 3.3f, wall = -0.1f;
        WallColor();
        shaper.Quad(back[back.Width, top], front[0, top], front[front.Width, top], back[0, top]);
        foreach (var side in new[] { front, left, right })
            shaper.Quad(side[side.Width, ShopFront.WindowTop, wall], side[side.Width, top, wall], side[0, top, wall],
                side[0, ShopFront.WindowTop, wall]);
    }

    (Side Side, bool IsOpen)[] Flanks => [(left, design.LeftIsOpen), (right, design.RightIsOpen)];

    /// <summary>
    /// Draws the floors from the first number up to but not including the second, on all four
    /// sides. Floors hidden by a neighbour form one blank wall below the windows. For example, a
    /// terrace of 5 floors with LeftHidden = 3 is blank from 4.2 to 13.5 m and has windows on
    /// floors 3 and 4. A shop without upper floors returns at once.
    /// </summary>
    void BuildFloors(float scale, int from, int to)
    {
        if (to <= from)
            return;
        var style = design.Style;
        var bottom = design.GroundHeight + from * style.FloorHeight;
        foreach (var (side, hidden) in new[] { (front, 0), (back, 0), (left, design.LeftHidden), (right, design.RightHidden) })
        {
            var wall = Scaled(side, scale);
            WallColor();
            // Towers are higher than all their neighbours, which hide none of their floors.
            var first = scale < 1 ? from : Math.Clamp(hidden, from, to);
            if (first > from)
                shaper.Rect(wall, 0, bottom, wall.Width, bottom + (first - from) * style.FloorHeight, 0, 0.93f);
            // FirstCell and the test for the back need the unscaled side, because they compare it
            // with the fields and a scaled wall would equal none of them. Columns takes the scaled
            // wall: 26 m give 8 columns, but 22.62 m give 7, which keeps the windows about as
            // wide.
            if (first < to)
                facade.Draw(wall, bottom + (first - from) * style.FloorHeight, to - first, style.FloorHeight, Columns(wall), style.Window,
                    FirstCell(side, first), isFlat: side == back);
        }
    }

    void BuildRoof()
    {
        var top = design.WallHeight;
        // The whole-number division comes before the floor height is applied, so the roof meets
        // the top of the body: 18 floors give 4.2 + 10 * 3.5 = 39.2 m.
        if (design.Kind == HouseKind.Tower)
            top = design.GroundHeight + design.Floors * 3 / 5 * design.Style.FloorHeight;
        // A trim runs around the house between shop and flats, and below the roof.
        if (detail <= Detail.Middle && design.Floors > 0)
            foreach (var (side, isOpen) in new[] { (front, true), (left, design.LeftIsOpen), (right, design.RightIsOpen) })
                if (isOpen)
                    shaper.With(Paints.Trim).Ledge(side, 0, design.GroundHeight - 0.14f, side.Width, design.GroundHeight + 0.14f, 0, 0.16f);
        if (design.Kind == HouseKind.Old)
        {
            new GableRoof(shaper, detail, design, random).Draw(top);
            return;
        }
        Lid(top, 1);
        // The lid's box ends 0.3 m above the given height, which is where the things on the roof
        // stand.
        if (detail <= Detail.Far && design.Kind != HouseKind.Tower && !ShopRoom.IsWide(design.Room))
            new RoofThings(shaper, detail, random).Draw(top + 0.3f, design.Width, design.Style.Depth);
    }

    void Lid(float top, float scale)
    {
        const float overhang = 0.2f;
        var width = design.Width * scale;
        var depth = design.Style.Depth * scale;
        // The lid juts out only where no neighbour stands, so that it doesn't reach into the next
        // house. The narrow top of a tower is free on both sides.
        var toLeft = design.LeftIsOpen || scale < 1 ? overhang : 0;
        var toRight = design.RightIsOpen || scale < 1 ? overhang : 0;
        // Moves the lid by half the difference of its overhangs, so that a covered flank stays
        // flush. A 9 m house open on the left gets a 9.2 m lid centred at 0.1, from -4.5 to 4.7.
        var middle = new Vector3((toLeft - toRight) / 2, top + 0.05f, -design.Style.Depth / 2);
        var size = new Vector3(width + toLeft + toRight, 0.5f, depth + overhang * 2);
        shaper.With(0xE9DFCE).Box(middle, size, detail <= Detail.Middle ? 0.12f : 0);
        var x = size.X / 2 - 0.45f;
        var z = size.Z / 2 - 0.45f;
        // The gravel lies 2 cm above the top of the box, so the two surfaces don't flicker through
        // each other.
        var above = middle + new Vector3(0, 0.27f, 0);
        shaper.With(gravels[design.Variant % gravels.Length]).Quad(above + new Vector3(-x, 0, -z), above + new Vector3(-x, 0, z), above
            + new Vector3(x, 0, z), above + new Vector3(x, 0, -z));
    }

    /// <summary>Builds the upper part of a tower, which is narrower and has a crown.</summary>
    void BuildTower(int bodyTop)
    {
        const float scale = 0.87f;
        BuildFloors(scale, bodyTop, design.Floors);
        var top = design.WallHeight;
        Lid(top, scale);
        var middle = new Vector3(0, top, -design.Style.Depth / 2);
        // The parts of the crown are stacked: this box ends 3.5 m above the roof, the glowing band
        // reaches from there to 4.5 m, and the mast starts at 4.4 m, slightly inside the band.
        shaper.With(new Color32(255, 255, 255), slot: 1).Box(middle + new Vector3(0, 1.8f, 0),
            new Vector3(design.Width * 0.6f, 3.4f, design.Style.Depth * 0.6f), detail <= Detail.Middle ? 0.2f : 0);
        shaper.With(Paints.Coral, glow: 120).Box(middle + new Vector3(0, 4, 0),
            new Vector3(design.Width * 0.64f, 1, design.Style.Depth * 0.64f), detail <= Detail.Middle ? 0.2f : 0);
        if (detail <= Detail.Far)
            shaper.With(Paints.Coral, glow: 200).Lathe(middle + new Vector3(0, 4.4f, 0), 4, (0.25f, 0), (0.06f, 9), (0, 9));
    }

    /// <summary>Builds balconies as closed boxes with a dark top, which looks like an opening and needs only 44 triangles.</summary>
    void BuildBalconies()
    {
        var columns = Columns(front);
        var cell = front.Width / columns;
        for (var floor = 0; floor < design.Floors; floor++)
            for (var column = 0; column < columns; column++)
            {
                // Variant 0 has balconies in all columns, variant 1 leaves out the odd columns and
                // variant 2 the even ones.
                if ((column + design.Variant) % 2 == 0 && design.Variant % 3 != 0)
                    continue;
                if (detail == Detail.Far)
                {
                    // From far away one flat panel will do. It stands 1.05 m before the front,
                    // just where the outer face of the full box would be.
                    var from = (column + 0.1f) * cell;
                    var low = design.GroundHeight + floor * design.Style.FloorHeight + 0.08f;
                    shaper.With(new Color32(205, 200, 196), slot: 1).Rect(front, from, low, from + cell * 0.8f, low + 0.95f, 1.05f);
                    continue;
                }
                var middle = front[(column + 0.5f) * cell, design.GroundHeight + floor * design.Style.FloorHeight + 0.55f, 0.5f];
                shaper.With(new Color32(205, 200, 196), slot: 1)
                    .Box(middle, new Vector3(cell * 0.8f, 0.95f, 1.1f), detail == Detail.Near ? 0.08f : 0);
                if (detail <= Detail.Middle)
                    shaper.With(0x4A443F).Box(middle + new Vector3(0, 0.44f, 0), new Vector3(cell * 0.8f - 0.2f, 0.1f, 0.9f), open: true);
                // Random is asked only at the finest level. Balconies come last in Build, so these
                // extra draws don't shift any other choice.
                if (detail == Detail.Near && random.Next(3) == 0)
                    shaper.With(0x7FA04E).Box(middle + new Vector3(random.Between(-0.6f, 0.6f), 0.62f, 0.25f),
                        new Vector3(0.7f, 0.4f, 0.4f), 0.12f, open: true);
            }
    }

    /// <summary>
    /// White in slot 1 leaves the colour to each house. Call this again after any step that may
    /// have set another paint.
    /// </summary>
    void WallColor() => shaper.With(new Color32(255, 255, 255), slot: 1);

    /// <summary>
    /// Gives sides, kinds and variants different starting cells, so that their windows don't all
    /// look alike. The left side of a terrace of variant 2 starts at column 74 + 11 + 200 = 285,
    /// and its floor 3 at row 3 + 10 = 13.
    /// </summary>
    Vector2 FirstCell(in Side side, int floor) =>
        new(design.Variant * 37 + (int)design.Kind * 11 + (side == front ? 0 : side == back ? 100 : side == left ? 200 : 300), floor
            + design.Variant * 5);

    int Columns(in Side side) => Math.Max((int)MathF.Round(side.Width / design.Style.Cell), 1);

    /// <summary>
    /// Shrinks a side towards the upright axis through the middle of the house. At 0.87 a tower 26
    /// m wide and 24 m deep steps in by 1.69 m at its flanks and 1.56 m at front and back.
    /// </summary>
    Side Scaled(in Side side, float scale)
    {
        var middle = new Vector3(0, 0, -design.Style.Depth / 2);
        return scale == 1 ? side : side with { Corner = middle + (side.Corner - middle) * scale, Width = side.Width * scale };
    }
}
