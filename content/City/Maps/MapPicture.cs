/*
 * Draws the plan of a city into two pictures and writes them, with a small asset that holds the
 * size of the larger one. Draw calls Add once for each picture, and Add makes a map of its own,
 * paints it and hands its pixels to the output. The constructor sets up the canvas so that the
 * drawing methods work in metres of the world, with x and z as the two coordinates. Nothing is
 * sorted: later shapes cover earlier ones, so land, streets, blocks and houses must be drawn in
 * that order.
 */
using System.Text.Json;
using SkiaSharp;

namespace City.Maps;

/// <summary>
/// Draws the city from above for the map, and a second picture with the land around it. Low z is at the top and high x at the left.
/// </summary>
sealed class MapPicture : IDisposable
{
    /// <summary>
    /// Width of both pictures; the height follows from the shape of the area shown.
    /// </summary>
    const int Pixels = 2048;

    /// <summary>
    /// Metres of land around the city on the second picture. On wide screens the map can then show the whole city beside its list.
    /// </summary>
    static readonly Vector2 around = new(1460, 640);

    /// <summary>
    /// DrawBlock looks up the use of every block here, and a use without an entry makes it throw.
    /// Unlike the ground's colours, these are drawn as they stand, so they need the alpha in their
    /// top byte.
    /// </summary>
    static readonly Dictionary<BlockUse, uint> lands = new()
    {
        [BlockUse.Houses] = 0xFF364555, [BlockUse.Green] = 0xFF37664F, [BlockUse.Park] = 0xFF3F7D5B, [BlockUse.Plaza] = 0xFF8C8069,
        [BlockUse.CarPark] = 0xFF4B5A80, [BlockUse.Landing] = 0xFF5A5F69,
    };

    /// <summary>Factor that darkens the ground's colours, which would outshine the streets otherwise.</summary>
    const float Fade = 0.76f;

    static readonly Color32 night = Color32.Rgb(0x26323F);

    readonly SKBitmap picture;
    readonly SKCanvas canvas;
    /// <summary>
    /// All shapes share this paint, so each method sets the colour before it draws.
    /// </summary>
    readonly SKPaint paint = new() { IsAntialias = true };

    MapPicture(Vector2 size)
    {
        // One scale serves both axes, so the height keeps the proportions: 3920 by 2280 metres
        // give 2048 * 2280 / 3920, that is 1191 rows.
        picture = new SKBitmap(new SKImageInfo(Pixels, (int)(Pixels * size.Y / size.X), SKColorType.Rgba8888, SKAlphaType.Opaque));
        canvas = new SKCanvas(picture);
        // Points pass through the translation first and then through the scale. The negative
        // factor mirrors x: half the width lands on column 0 and minus half on the right edge,
        // while the origin of the world is in the middle.
        canvas.Scale(-Pixels / size.X, Pixels / size.X);
        canvas.Translate(-size.X / 2, size.Y / 2);
    }

    public void Dispose()
    {
        // The canvas draws into the bitmap, so it goes before the bitmap does.
        paint.Dispose();
        canvas.Dispose();
        picture.Dispose();
    }

    internal static void Draw(IOutput output, CityPlan plan)
    {
        var size = new Vector2(plan.Streets.Size);
        Add(output, "UI/Map/City.png", plan, size);
        // The margin is added on both sides, so the size grows by 2920 by 1280 metres. This has to
        // follow the first Add, and the asset below needs the enlarged size, as it describes the
        // second picture.
        size += around * 2;
        Add(output, "UI/Map/City_Land.png", plan, size);
        output.AddText("UI/Map/City_Land.asset", JsonSerializer.Serialize(new Dictionary<string, object>
            { ["$type"] = "MapLand", ["Picture"] = "UI/Map/City_Land.png", ["Size"] = new[] { size.X, size.Y } }), "data");
    }

    static void Add(IOutput output, string address, CityPlan plan, Vector2 size)
    {
        using var map = new MapPicture(size);
        map.DrawLand(plan.Streets, size / 2);
        map.DrawStreets(plan.Streets);
        foreach (var block in plan.Streets.Blocks)
            map.DrawBlock(block);
        foreach (var house in plan.Houses)
        {
            // Half the width across the facing and half the depth along it give the four corners.
            // With a facing of (0, 1) and a size of 10 by 8, along is (5, 0) and deep is (0, 4).
            var along = new Vector2(house.Facing.Y, -house.Facing.X) * house.Size.X / 2;
            var deep = house.Facing * house.Size.Y / 2;
            map.Fill(0xFF42546A, house.Middle + along + deep, house.Middle + along - deep, house.Middle - along - deep,
                house.Middle - along + deep);
        }
        map.canvas.Flush();
        output.AddTexture(address, Pixels, map.picture.Height, map.picture.Bytes);
    }

    /// <summary>Draws the fields up to the hills, the quay and the bridge.</summary>
    void DrawLand(StreetPlan plan, Vector2 half)
    {
        canvas.Clear(Faded(Paints.Grass));
        foreach (var (from, to, color) in Landscape.Land(plan))
            Box(Faded(color), from, to);
        var hills = new Hills(plan);
        // Heights rise from step to step, so a higher colour covers the lower one: a hill of 50
        // metres is painted at 14 and again at 48. Discs with a radius of 14 on a grid of 12
        // metres overlap and leave no holes.
        foreach (var (height, color) in new[] { (14, 0x7FA86C), (48, 0x9CBF84), (85, 0xB4CF9C) })
            for (var z = -half.Y; z < half.Y; z += 12)
                for (var x = -half.X; x < half.X; x += 12)
                    if (hills.HeightAt(x, z) > height)
                        Disc(Faded(color), new Vector2(x, z), 14);
        foreach (var tree in Landscape.PlaceWoods(plan))
            Disc(Faded(0x4C7F3C), new Vector2(tree.Position.X, tree.Position.Z), tree.Scale.X * 3.4f);
        // The water covers everything with z below the shore, including hills and trees drawn
        // there before. The bridge must come after it.
        Box(0xFF2F5F78, -half, half with { Y = plan.Shore });
        Box(0xFF9A8F7C, new Vector2(-half.X, plan.Shore), new Vector2(half.X, plan.Shore + Landscape.PromenadeWidth));
        var bridge = Landscape.BridgePlace(plan);
        var side = Landscape.BridgeWidth / 2;
        // This box is 2 metres wider on each side than the roadway drawn over it, which leaves a
        // rim.
        Box(0xFFB8574A, new Vector2(bridge.X - side - 2, bridge.Z - Landscape.BridgeLength),
            new Vector2(bridge.X + side + 2, bridge.Z + 36));
        Box(0xFF8496A8, new Vector2(bridge.X - side, bridge.Z - Landscape.BridgeLength), new Vector2(bridge.X + side, bridge.Z + 36));
    }

    void DrawStreets(StreetPlan plan)
    {
        // The whole outline is painted as street first; the blocks drawn later leave only the
        // roads visible.
        Fill(0xFF66788A, plan.Outline);
        foreach (var road in plan.Roads.Where(static road => road.IsAvenue))
            Strip(0xFF8496A8, road.Points[0], road.Points[^1], road.HalfWidth);
    }

    void DrawBlock(Block block)
    {
        Fill(lands[block.Use], block.Inset(0));
        foreach (var (from, to) in ParkPaths.Of(block))
            Strip(0xFF8DA88A, from, to, ParkPaths.HalfWidth);
        if (block.Use == BlockUse.Park)
            Disc(0xFF8DA88A, block.Middle, ParkPaths.Round);
        // Each parking space becomes a strip that reaches two headings to either side of its place
        // and is 1.8 metres wide.
        if (block.Use == BlockUse.CarPark)
            foreach (var (place, heading, _) in new CarPark(block).Places)
                Strip(0xFF8796BC, place - heading * 2, place + heading * 2, 0.9f);
        if (block.Use == BlockUse.Plaza)
            foreach (var (radius, color) in new[] { (26f, 0xFFA2957C), (9f, 0xFF4F8FA8u) })
                Disc(color, block.Middle, radius);
    }

    /// <summary>
    /// Takes a colour without alpha, as in Paints; the result is opaque.
    /// </summary>
    static SKColor Faded(int color)
    {
        var mixed = Color32.Mix(Color32.Rgb(color), night, Fade);
        return new SKColor(mixed.R, mixed.G, mixed.B);
    }

    void Box(SKColor color, Vector2 from, Vector2 to)
    {
        // Smoothing is off, because it would leave a gap between adjacent areas.
        paint.IsAntialias = false;
        paint.Color = color;
        canvas.DrawRect(from.X, from.Y, to.X - from.X, to.Y - from.Y, paint);
        paint.IsAntialias = true;
    }

    void Disc(SKColor color, Vector2 middle, float radius)
    {
        paint.Color = color;
        canvas.DrawCircle(middle.X, middle.Y, radius, paint);
    }

    void Strip(SKColor color, Vector2 from, Vector2 to, float half)
    {
        // Turns the direction by a quarter and scales it to half the width. From (0, 0) to (10, 0)
        // with a half of 2, side is (0, -2). The two ends must differ, as a vector without length
        // can't be normalized.
        var side = Vector2.Normalize(new Vector2(to.Y - from.Y, from.X - to.X)) * half;
        Fill(color, from + side, to + side, to - side, from - side);
    }

    /// <summary>
    /// Needs at least one point. The path isn't closed explicitly, because filling joins the last
    /// point to the first.
    /// </summary>
    void Fill(SKColor color, params ReadOnlySpan<Vector2> outline)
    {
        using var builder = new SKPathBuilder();
        builder.MoveTo(outline[0].X, outline[0].Y);
        foreach (var point in outline[1..])
            builder.LineTo(point.X, point.Y);
        using var path = builder.Detach();
        paint.Color = color;
        canvas.DrawPath(path, paint);
    }
}
