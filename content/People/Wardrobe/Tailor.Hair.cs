namespace People.Wardrobe;

sealed partial class Tailor
{
    /// <summary>
    /// Lines at which hair ends: the angle in degrees from the front, and the height above the middle of the head. Short hair has the same
    /// line around ears and neck.
    /// </summary>
    static readonly (float, float)[] shortLine =
        [(0, .074f), (31, .070f), (54, .052f), (74, .008f), (87, -.004f), (100, .022f), (123, -.030f), (180, -.072f)];

    static readonly (float, float)[] tiedLine = [(0, .074f), (31, .068f), (54, .046f), (74, .004f), (87, -.010f), (110, -.026f),
        (180, -.066f)];

    /// <summary>The line at which a cap ends.</summary>
    static readonly (float, float)[] hatLine = [(0, .058f), (60, .052f), (120, .030f), (180, .012f)];

    /// <summary>The line at which a woolly hat ends.</summary>
    static readonly (float, float)[] beanieLine = [(0, .062f), (60, .050f), (100, .020f), (180, -.010f)];

    const float HatThickness = .034f, BrimThickness = .040f;

    /// <summary>Ending of the second mesh that each hairstyle has. It lies flat below a hat.</summary>
    const string UnderHat = "UnderHat";

    bool wearsHat;

    static IEnumerable<KeyValuePair<string, Func<Tailor, MeshData>>> HairUnderHats() => Hairdos().Select(static hairdo =>
        KeyValuePair.Create<string, Func<Tailor, MeshData>>(hairdo.Key + UnderHat,
            tailor => hairdo.Value(new Tailor(tailor.figure, tailor.detail) { wearsHat = true })));

    static Dictionary<string, Func<Tailor, MeshData>> Hairdos() => new()
    {
        ["ShortHair"] = static tailor => tailor.Hair(shortLine, .022f, tailor.Lock(.012f, .115f, .055f, .070f, .035f, .058f)),
        ["Bob"] = static tailor => tailor.Hair([(0, .072f), (28, .066f), (44, .040f), (56, -.050f), (66, -.100f), (120, -.112f),
            (180, -.112f)], .026f),
        ["Bun"] = static tailor => tailor.Hair(tiedLine, .016f, tailor.Lock(0, .135f, -.045f, .044f, .044f, .044f)),
        ["Buzz"] = static tailor => tailor.Hair([(0, .070f), (31, .066f), (54, .050f), (74, .010f), (87, -.002f), (100, .020f),
            (123, -.030f), (180, -.066f)], .0075f),
        ["Quiff"] = static tailor => tailor.Hair(shortLine, .017f, tailor.Lock(0, .124f, .052f, .074f, .042f, .058f),
            tailor.Lock(0, .146f, .074f, .046f, .026f, .032f)),
        ["SidePart"] = static tailor =>
            tailor.Hair(shortLine, .020f, tailor.Lock(.034f, .112f, .050f, .064f, .036f, .062f),
            tailor.Lock(-.046f, .104f, .044f, .042f, .028f, .056f),
            tailor.Lock(.074f, .082f, .052f, .026f, .030f, .036f)),
        ["Curls"] = static tailor => tailor.Hair(shortLine, .020f, [.. tailor.Curls()]),
        ["Ponytail"] = static tailor =>
            tailor.Hair(tiedLine, .016f, tailor.wearsHat
                ? [tailor.Strand(new(0, -.028f, -.126f), new(0, -.140f, -.150f), .027f, .010f)]
                : [tailor.Lock(0, .062f, -.124f, .030f, .030f, .026f),
                    tailor.Strand(new(0, .060f, -.140f), new(0, -.020f, -.172f), .028f, .031f),
                    tailor.Strand(new(0, -.020f, -.172f), new(0, -.140f, -.150f), .031f, .010f)]),
        ["Long"] = static tailor => tailor.Hair([(0, .074f), (26, .068f), (42, .044f), (54, -.040f), (66, -.150f), (110, -.195f),
            (180, -.205f)], .027f),
        ["Braids"] = static tailor => tailor.Hair(tiedLine, .017f, [.. tailor.Braid(1), .. tailor.Braid(-1)]),
        ["Crest"] = static tailor => tailor.Hair(shortLine, .0085f,
            [.. Enumerable.Range(0, 7).Select(i => tailor.Over(i * 24 - 34, .020f, .024f))]),
    };

    /// <summary>Makes hair that ends at a line around the head, given as angle from the front and height above the middle.</summary>
    MeshData Hair((float Angle, float Height)[] line, float thickness, params Shape[] more)
    {
        var hair = AroundSkull(line, thickness);
        foreach (var shape in more)
            hair = hair.Join(shape, .015f);
        if (wearsHat)
            hair = Flatten(hair);
        return Start().Add(hair, .0075f, 1040, white, new Surface(SurfaceKind.Matte, Slot.Hair), "Head").ToMesh();
    }

    /// <summary>Removes the hair that would stick out of a cap or of a woolly hat.</summary>
    Shape Flatten(Shape hair)
    {
        const float room = .007f;
        var skull = Skull();
        var (cap, beanie) = (HeightsOf(hatLine), HeightsOf(beanieLine));
        return hair.Keep(place =>
        {
            var from = (place - figure.HeadCenter) / figure.HeadSize;
            var angle = MathF.Abs(MathF.Atan2(from.X, from.Z)) * Angles.ToDegrees;
            var (aboveCap, aboveBeanie) = (from.Y - cap.Evaluate(angle), from.Y - beanie.Evaluate(angle));
            var outside = skull.At(place) + room;
            // A cap is thin at its edge.
            var underCap = MathF.Min(aboveCap * figure.HeadSize, outside - HatThickness * Math.Clamp(aboveCap / .05f, .2f, 1));
            return MathF.Max(underCap, MathF.Min(aboveBeanie * figure.HeadSize, outside - BrimThickness));
        }, .003f);
    }

    static Curve HeightsOf((float Angle, float Height)[] line) =>
        new([.. line.Select(static key => new Vector2(key.Angle, key.Height))], isSmooth: true);

    Shape Lock(float x, float y, float z, float width, float height, float depth) =>
        Shape.Ball(figure.HeadCenter + new Vector3(x, y, z) * figure.HeadSize, new Vector3(width, height, depth) * figure.HeadSize);

    Shape Strand(Vector3 from, Vector3 to, float first, float last) => Shape.Cone(figure.HeadCenter + from * figure.HeadSize,
        figure.HeadCenter + to * figure.HeadSize, first * figure.HeadSize, last * figure.HeadSize);

    /// <summary>Returns a lock on the middle line of the skull, at an angle in degrees from the top towards the back.</summary>
    Shape Over(float angle, float width, float height)
    {
        var (sin, cos) = MathF.SinCos(angle * Angles.ToRadians);
        return Lock(0, .012f + cos * .128f, -.008f - sin * .122f, width, height, height);
    }

    IEnumerable<Shape> Curls()
    {
        // The lowest curls would stick out of a hat.
        for (var row = 0; row < (wearsHat ? 3 : 4); row++)
            for (var i = 0; i < 4 + row * 2; i++)
            {
                var around = (i + row % 2 * .5f) / (4 + row * 2) * MathF.Tau;
                var from = (18 + row * 25) * Angles.ToRadians;
                var direction = new Vector3(MathF.Sin(from) * MathF.Sin(around), MathF.Cos(from), MathF.Sin(from) * MathF.Cos(around));
                // No curls in the face.
                if (direction.Z > .35f && direction.Y < .62f)
                    continue;
                yield return Lock(direction.X * .116f, .014f + direction.Y * .128f, -.010f + direction.Z * .122f, .034f, .034f, .034f);
            }
    }

    IEnumerable<Shape> Braid(int side)
    {
        for (var i = 0; i < 6; i++)
            yield return Lock(side * (.096f + i * .003f), -.044f - i * .029f, -.030f + i * .008f, .021f - i * .0015f, .021f,
                .021f - i * .0015f);
    }
}
