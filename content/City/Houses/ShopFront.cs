namespace City.Houses;

/// <summary>Draws the ground floor of a house: windows with a display, a door, a sign and an awning.</summary>
sealed class ShopFront(Shaper shaper, Detail detail, Random random)
{
    internal const float Plinth = 0.55f, WindowTop = 2.75f;

    static readonly int[] wares = [Paints.Coral, Paints.Teal, Paints.Marigold, Paints.Cream, 0x3A6079];

    const float SignBottom = 3.32f, SignTop = 4.0f;

    /// <summary>Height in metres of the awning's upper edge.</summary>
    const float AwningTop = 3.28f;

    /// <summary>Height in metres of the awning's lower edge, which is above the camera behind a walking player.</summary>
    const float AwningLow = 2.88f;

    /// <summary>Distance in metres that the awning sticks out.</summary>
    const float AwningReach = 1.2f;

    /// <summary>Distance in metres between the awning and the ends of the front.</summary>
    const float AwningEnd = 0.25f;

    /// <summary>Height in metres of the cloth that hangs from the awning's edge.</summary>
    const float Valance = 0.18f;

    /// <summary>Returns a solid that keeps a driver's camera out of the awning, which would hide the car.</summary>
    internal static IEnumerable<Solid> AwningOf(HouseDesign design)
    {
        const float foot = AwningLow - Valance;
        if (design.IsShop)
            yield return new Solid(new Vector3(0, (AwningTop + foot) / 2, AwningReach / 2),
                new Vector3(design.Width - 2 * AwningEnd, AwningTop - foot, AwningReach));
    }

    /// <summary>
    /// Returns the letters of a house's sign. They are a model of their own, because houses of one design have different shops.
    /// </summary>
    internal static Prop Letters(string text) => new(
        $"Sign {text}", (shaper, detail) => shaper.With(Paints.Trim, SurfaceKind.Sign, glow: 230)
        .Letters(text, new Vector3(0, (SignBottom + SignTop) / 2, 0.125f), -Vector3.UnitX, Vector3.UnitY, 0.44f,
            bold: detail == Detail.Near ? 1 : 1.5f), null, null, 20, 85);

    /// <summary>Draws the front. With <paramref name="door"/> -1 it has no door.</summary>
    internal void Draw(in Side side, float height, int door = -1, bool hasSign = false, bool hasRoom = false, bool hasShelves = false,
        bool hasWings = true, bool isShut = false)
    {
        var cells = Math.Max((int)MathF.Round(side.Width / 3.1f), 2);
        var cell = side.Width / cells;
        var gap = 0.42f;
        var isDeep = detail == Detail.Near;
        var frame = random.Pick(Paints.Metal, Paints.Wood, 0x2F4A4E);

        hasRoom &= isDeep;
        WallColor();
        shaper.Rect(side, 0, WindowTop, side.Width, height, 0, 0.92f, 0.95f);
        if (!isDeep)
            shaper.Rect(side, 0, 0, side.Width, WindowTop, 0, 0.84f, 0.92f);
        for (var i = 0; i < cells && detail <= Detail.Middle; i++)
        {
            var (left, right) = (i * cell + gap / 2, (i + 1) * cell - gap / 2);
            if (isDeep)
            {
                WallColor();
                shaper.Rect(side, i * cell, 0, left, WindowTop, 0, 0.84f, 0.92f)
                    .Rect(side, right, 0, (i + 1) * cell, WindowTop, 0, 0.84f, 0.92f);
            }
            if (hasRoom && (i == door || i == door + 1))
                DrawOpening(side, left, right, isDoor: i == door, hasWings);
            else if (i == door)
                DrawDoor(side, left, right, frame, isDeep, isShut);
            else
                DrawWindow(side, left, right, frame, isDeep, hasSign, hasShelves && i % 2 == 0);
        }
        if (detail > Detail.Middle)
            shaper.With(Paints.Glass, SurfaceKind.Glass, glow: 1).Rect(side, 0.5f, Plinth, side.Width - 0.5f, WindowTop, 0.02f);
        if (hasSign)
        {
            DrawSign(side);
            DrawAwning(side);
        }
    }

    void WallColor() => shaper.With(new Color32(255, 255, 255), slot: 1);

    /// <summary>Draws a display window of the front as a small room behind the pane.</summary>
    void DrawWindow(in Side side, float left, float right, int frame, bool isDeep, bool isRoom, bool hasShelves)
    {
        var inside = !isDeep ? 0.03f : isRoom ? -0.78f : -0.3f;
        if (isDeep)
        {
            WallColor();
            shaper.Rect(side, left, 0, right, Plinth, 0, 0.8f, 0.88f);
            DrawReveal(side, left, Plinth, right, WindowTop, inside, frame);
        }
        if (isDeep && isRoom)
        {
            // The wall is of medium brightness, so that both bright and dark goods stand out.
            shaper.With(0xBBAA94, SurfaceKind.Display, glow: 120).Rect(side, left, Plinth, right, WindowTop, inside, 0.8f);
            return;
        }
        if (hasShelves)
        {
            DrawShelves(side, left, right, inside, isDeep);
            return;
        }
        shaper.With(Paints.Glass, SurfaceKind.Glass, glow: 1).Rect(side, left, Plinth, right, WindowTop, inside);
        if (isDeep)
            DrawBars(side, left, right, inside, frame);
    }

    /// <summary>Draws a window of a house that sells nothing: three panes, each with a blind at a height of its own.</summary>
    void DrawBars(in Side side, float left, float right, float inside, int frame)
    {
        const int panes = 3;
        const float bar = 0.035f, transom = 2.2f;
        var own = Seeds.For((int)(left * 10), (int)(side.Width * 10));
        var width = (right - left) / panes;
        for (var i = 0; i < panes; i++)
        {
            var u = left + i * width;
            shaper.With(Paints.Cream).Rect(side, u, own.Pick(transom, 1.9f, 1.5f), u + width, WindowTop, inside + 0.015f, 0.8f);
            if (i > 0)
                shaper.With(frame).Ledge(side, u - bar, Plinth, u + bar, WindowTop, inside, inside + 0.06f);
        }
        shaper.With(frame).Ledge(side, left, transom - bar, right, transom + bar, inside, inside + 0.05f);
    }

    /// <summary>
    /// Draws a shelf with goods that suit any shop: parcels, jars and potted plants. From afar they are patches on the wall.
    /// </summary>
    void DrawShelves(in Side side, float left, float right, float inside, bool isDeep)
    {
        const float apart = 0.7f, depth = 0.24f;
        var own = Seeds.For((int)(left * 10), (int)(side.Width * 10));
        shaper.With(0xBBAA94, SurfaceKind.Display, glow: 120).Rect(side, left, Plinth, right, WindowTop, inside, 0.8f);
        for (var foot = Plinth; foot < WindowTop - apart; foot += apart)
        {
            if (foot > Plinth && isDeep)
                shaper.With(0x9C7350, SurfaceKind.Display, glow: 100)
                    .Ledge(side, left + 0.05f, foot - 0.045f, right - 0.05f, foot, inside, inside + depth);
            for (var u = left + 0.2f; u < right - 0.3f; u += own.Between(0.34f, 0.62f))
                if (isDeep)
                    DrawGoods(side.Part(u, foot, 0.3f, inside + depth / 2), own);
                else
                    shaper.With(own.Pick(wares), SurfaceKind.Display, glow: 110)
                        .Rect(side, u, foot, u + 0.24f, foot + own.Between(0.2f, 0.42f), inside + 0.01f);
        }
    }

    void DrawGoods(in Side place, Random own)
    {
        var color = own.Pick(wares);
        var height = own.Between(0.2f, 0.42f);
        shaper.With(color, SurfaceKind.Display, glow: 110);
        switch (own.Next(3))
        {
            case 0:
                shaper.Ledge(place, -0.13f, 0, 0.13f, height, -0.1f, 0.09f);
                shaper.With(Paints.Trim, SurfaceKind.Display, glow: 110).Ledge(place, -0.025f, 0, 0.025f, height + 0.004f, -0.1f, 0.095f);
                break;
            case 1:
                shaper.Lathe(place[0, 0], 6, (0.08f, 0), (0.105f, height * 0.3f), (0.05f, height));
                shaper.With(0x9C7350, SurfaceKind.Display, glow: 100).Lathe(place[0, height], 6, (0.06f, 0), (0, 0.04f));
                break;
            default:
                shaper.Lathe(place[0, 0], 6, (0.06f, 0), (0.09f, 0.14f));
                shaper.With(0x6E9A50, SurfaceKind.Display, glow: 90)
                    .Lathe(place[0, 0.13f], 6, (0.03f, 0), (0.11f, 0.1f), (0.04f, 0.28f), (0, 0.29f));
                break;
        }
    }

    void DrawDoor(in Side side, float left, float right, int frame, bool isDeep, bool isShut)
    {
        var inside = isDeep ? -0.45f : 0.03f;
        if (isDeep)
            DrawReveal(side, left, 0, right, WindowTop, inside, frame);
        shaper.With(frame).Rect(side, left, 0, right, WindowTop, inside);
        var middle = (left + right) / 2;
        if (isShut)
            DrawBlind(side, middle, inside + 0.02f, isDeep);
        shaper.With(Paints.Glass, SurfaceKind.Glass, glow: 1);
        if (!isShut)
            shaper.Rect(side, middle - 0.42f, 0.35f, middle + 0.42f, 2.05f, inside + 0.02f);
        shaper.Rect(side, left + 0.12f, 2.25f, right - 0.12f, WindowTop - 0.1f, inside + 0.02f);
        if (isDeep)
            shaper.With(Paints.Marigold, SurfaceKind.Metal)
                .Ledge(side, middle + 0.48f, 0.95f, middle + 0.53f, 1.3f, inside, inside + 0.07f);
    }

    /// <summary>Draws a lowered blind behind the door's pane, and before it a small card in the colour of the shop.</summary>
    void DrawBlind(in Side side, float middle, float inside, bool isDeep)
    {
        const float half = 0.27f, low = 1.33f, high = 1.73f, line = 0.075f;
        var before = isDeep ? 0.006f : 0.03f;
        shaper.With(0xCDBE9F).Rect(side, middle - 0.42f, 0.35f, middle + 0.42f, 2.05f, inside);
        shaper.With(Paints.Trim).Rect(side, middle - half, low, middle + half, high, inside + before);
        if (!isDeep)
            return;
        shaper.With(new Color32(170, 170, 170), slot: 2);
        foreach (var (text, height) in new[] { ("BACK", line), ("SOON", -line) })
            shaper.Letters(text, side[middle, (low + high) / 2 + height, inside + 2 * before], side.Right, Vector3.UnitY, 0.11f,
                bold: 1.3f);
    }

    /// <summary>
    /// Draws the opening into a room: a window without a back wall, or a doorway. Its two wings are drawn open, unless players open the
    /// door themselves.
    /// </summary>
    void DrawOpening(in Side side, float left, float right, bool isDoor, bool hasWings)
    {
        const float bar = 0.07f, high = 2.25f, beside = 0.42f, wing = 0.8f;
        var inside = -ShopRoom.Front;
        var wall = side;
        var low = isDoor ? 0 : Plinth;
        if (!isDoor)
        {
            WallColor();
            shaper.Rect(side, left, 0, right, Plinth, 0, 0.8f, 0.88f);
        }
        DrawReveal(side, left, low, right, WindowTop, inside, ShopRoom.Frame);
        shaper.With(ShopRoom.Frame);
        Bar(left, low, left + bar, WindowTop);
        Bar(right - bar, low, right, WindowTop);
        Bar(left + bar, WindowTop - bar, right - bar, WindowTop);
        if (!isDoor)
        {
            Bar(left + bar, low, right - bar, low + bar);
            return;
        }
        // The doorway is open up to the top, so that the camera behind the player fits through it.
        foreach (var (edge, way) in new[] { (left + beside, 1), (right - beside, -1) })
        {
            Bar(edge - bar / 2, 0, edge + bar / 2, WindowTop);
            if (!hasWings)
                continue;
            // The open wing stands inside the room.
            var middle = side[edge + way * 0.02f, high / 2, inside - wing / 2];
            foreach (var height in new[] { 0.2f - high / 2, 0, high / 2 - 0.08f })
                shaper.Box(middle + new Vector3(0, height, 0), new Vector3(0.05f, height < 0 ? 0.34f : 0.09f, wing));
            foreach (var end in new[] { -1, 1 })
                shaper.Box(middle + side.Out * (end * (wing / 2 - 0.04f)), new Vector3(0.05f, high - 0.06f, 0.08f));
        }

        void Bar(float u0, float v0, float u1, float v1) => shaper.Ledge(wall, u0, v0, u1, v1, -0.2f, -0.12f);
    }

    void DrawReveal(in Side side, float left, float low, float right, float high, float inside, int color)
    {
        shaper.With(color);
        shaper.Quad(side[left, low], side[left, high], side[left, high, inside], side[left, low, inside]);
        shaper.Quad(side[right, low, inside], side[right, high, inside], side[right, high], side[right, low]);
        shaper.Quad(side[left, high, inside], side[left, high], side[right, high], side[right, high, inside]);
        // The pavement continues below the step of a door, which is as high as the floor behind it.
        var sill = MathF.Max(low, ShopRoom.Floor);
        shaper.With(Paints.Kerb).Quad(side[left, sill], side[left, sill, inside], side[right, sill, inside], side[right, sill]);
    }

    void DrawSign(in Side side)
    {
        shaper.With(new Color32(255, 255, 255), SurfaceKind.Sign, slot: 2, glow: 40);
        if (detail == Detail.Near)
            shaper.Ledge(side, 0.15f, SignBottom, side.Width - 0.15f, SignTop, 0, 0.1f);
        else
            shaper.Rect(side, 0.15f, SignBottom, side.Width - 0.15f, SignTop, 0.06f);
    }

    void DrawAwning(in Side side)
    {
        const float top = AwningTop, low = AwningLow, reach = AwningReach, valance = Valance;
        // Houses cast the shadow of their third level of detail. Its awnings overlap, or the sun would shine between them into windows.
        var end = detail < Detail.Far ? AwningEnd : -0.06f;
        var (left, right) = (end, side.Width - end);
        // Awnings far away have fewer stripes, but always at least one of each colour.
        var stripes = (int)((right - left) / (detail <= Detail.Middle ? 0.55f : 2.2f)) | 1;
        shaper.Sway = static place => Math.Clamp(top - place.Y, 0, 1) * 0.06f;
        for (var i = 0; i < stripes; i++)
        {
            var (u0, u1) = (left + (right - left) * i / stripes, left + (right - left) * (i + 1) / stripes);
            if (i % 2 == 0)
                shaper.With(new Color32(255, 255, 255), slot: 2);
            else
                shaper.With(Paints.Trim);
            shaper.Quad(side[u0, low, reach], side[u0, top, 0.02f], side[u1, top, 0.02f], side[u1, low, reach], 0.94f);
            // The stripes are visible from below, too, as light shines through the cloth.
            shaper.Quad(side[u0, low - 0.02f, reach - 0.01f], side[u1, low - 0.02f, reach - 0.01f], side[u1, top - 0.02f],
                side[u0, top - 0.02f]);
            if (detail > Detail.Middle)
                continue;
            shaper.Rect(side, u0, low - valance, u1, low, reach, 0.9f);
            shaper.Quad(side[u0, low - valance, reach - 0.01f], side[u1, low - valance, reach - 0.01f], side[u1, low, reach - 0.01f],
                side[u0, low, reach - 0.01f]);
        }
        if (detail <= Detail.Middle)
            shaper.With(new Color32(150, 150, 150), slot: 2)
                .Triangle(side[left, low, reach], side[left, top - 0.02f], side[left, top, 0.02f]);
        shaper.Sway = null;
    }
}
