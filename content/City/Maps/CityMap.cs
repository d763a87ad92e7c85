using System.Globalization;
using System.Text.Json;
using SkiaSharp;

namespace City.Maps;

/// The city as players see it on their map, and the places that stand there. On the picture low z is above and high x at
/// the left.
public static class CityMap
{
    /// Metres in each unit of the map, which is as wide as the city.
    const float Scale = 0.8f;

    const int Pixels = 2048;

    static readonly Dictionary<BlockUse, uint> lands = new()
    {
        [BlockUse.Houses] = 0xFF364555, [BlockUse.Green] = 0xFF2F5648, [BlockUse.Park] = 0xFF2F5648, [BlockUse.Plaza] = 0xFF51657A,
        [BlockUse.CarPark] = 0xFF43556A, [BlockUse.Landing] = 0xFF43556A,
    };

    /// Rows of the table MapUI.
    public static string Sheet(int size) => FormattableString.Invariant(
        $"id,icon,width,height,scale,worldPos\n1,UI/Map/City.png,{size / Scale},{size / Scale},{Scale},{size / 2} 0 {-size / 2}\n");

    /// Rows of the table StaticLocation. Icons are numbered as the kinds of places.
    public static string Places(int size)
    {
        var rows = new System.Text.StringBuilder("id,name,position,icon,sceneId,sortOrder\n");
        foreach (var place in CityPlan.Make(size).Places)
            rows.Append(CultureInfo.InvariantCulture, $"{place.Id},{place.Name.Replace(',', ' ')},{place.Door.X:0.#} {place.Door.Y:0.#} {place.Door.Z:0.#},{(int)place.Kind + 1},1,{(int)place.Kind}\n");
        return rows.ToString();
    }

    /// The streets as the game searches them: places, and the numbers of the two that each stretch joins.
    internal static void AddStreets(IOutput output, StreetPlan plan)
    {
        var places = plan.Junctions.Select(static junction => junction.Place).ToList();
        var numbers = plan.Junctions.Select(static (junction, number) => (junction, number)).ToDictionary(static pair => pair.junction, static pair => pair.number);
        var stretches = new List<int>();
        foreach (var road in plan.Roads)
        {
            var last = numbers[road.Start.Junction];
            foreach (var bend in road.Points.AsSpan(1, road.Points.Length - 2))
            {
                stretches.AddRange([last, places.Count]);
                last = places.Count;
                places.Add(bend);
            }
            stretches.AddRange([last, numbers[road.End.Junction]]);
        }
        var coordinates = places.Select(static place => new[] { MathF.Round(place.X, 1), MathF.Round(place.Y, 1) });
        output.AddText("UI/Map/City.asset", JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "Veyra.Gameplay.Modules.UI.StreetNet", ["Places"] = coordinates, ["Stretches"] = stretches,
        }), "data");
    }

    internal static void Draw(IOutput output, CityPlan plan)
    {
        using var picture = new SKBitmap(new SKImageInfo(Pixels, Pixels, SKColorType.Rgba8888, SKAlphaType.Opaque));
        using var canvas = new SKCanvas(picture);
        using var paint = new SKPaint { IsAntialias = true };
        var streets = plan.Streets;
        var half = streets.Size / 2f;
        canvas.Clear(0xFF26323F);
        canvas.Scale(-Pixels / (2 * half), Pixels / (2 * half));
        canvas.Translate(-half, half);

        paint.Color = 0xFF2F5F78;
        canvas.DrawRect(SKRect.Create(-half, -half, 2 * half, half + streets.Shore), paint);
        Fill(streets.Outline, 0xFF66788A);
        foreach (var road in streets.Roads.Where(static road => road.IsAvenue))
            Fill(WideLine(road), 0xFF8496A8);
        foreach (var block in streets.Blocks)
            Fill(block.Inset(0), lands[block.Use]);
        foreach (var house in plan.Houses)
        {
            var (along, deep) = (new Vector2(house.Facing.Y, -house.Facing.X) * house.Size.X / 2, house.Facing * house.Size.Y / 2);
            Fill([house.Middle + along + deep, house.Middle + along - deep, house.Middle - along - deep, house.Middle - along + deep], 0xFF42546A);
        }
        canvas.Flush();
        output.AddTexture("UI/Map/City.png", Pixels, Pixels, picture.Bytes);

        void Fill(Vector2[] outline, uint color)
        {
            using var builder = new SKPathBuilder();
            builder.MoveTo(outline[0].X, outline[0].Y);
            foreach (var point in outline.AsSpan(1))
                builder.LineTo(point.X, point.Y);
            using var path = builder.Detach();
            paint.Color = color;
            canvas.DrawPath(path, paint);
        }
    }

    static Vector2[] WideLine(Road road)
    {
        var (from, to) = (road.Points[0], road.Points[^1]);
        var side = Vector2.Normalize(new Vector2(to.Y - from.Y, from.X - to.X)) * road.HalfWidth;
        return [from + side, to + side, to - side, from - side];
    }
}
