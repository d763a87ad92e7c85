/*
 * Writes the particle signs that effects and prefabs show, drawing the pictures from formulas. Add
 * has Draw turn each shape function into a white picture whose alpha holds the shape, and stores
 * it with a material. It then writes a shine for each quality and a prefab for each effect. An
 * effect finds its material by a path built from the sign's name, so a sign in that table must
 * also be a key of the shapes.
 */
using System.Text.Json;

namespace People;

/// <summary>Makes the signs that fly around the head of a posing player, such as hearts, notes and stars.</summary>
static class PoseMarks
{
    /// <summary>
    /// Samples counts test points along one side of a pixel, so 4 gives 16 points and 17 possible
    /// steps of alpha.
    /// </summary>
    const int Size = 64, Samples = 4;

    /// <summary>Shapes of the signs. Each function returns true for points inside; x and y run from -1 to 1, y upwards.</summary>
    static readonly Dictionary<string, Func<float, float, bool>> signs = new()
    {
        ["Heart"] = static (x, y) =>
        {
            (x, y) = (x * 1.25f, y * 1.25f + .1f);
            // Points where the cube of this value is below x²y³ lie in the heart. The scaling
            // above shrinks the curve to fit between -1 and 1.
            var round = x * x + y * y - 1;
            return round * round * round < x * x * y * y * y;
        },
        ["Star"] = static (x, y) =>
        {
            const float point = MathF.Tau / 5;
            // With x before y, Atan2 measures from straight up, and the added full turn keeps the
            // remainder positive. The result is 36 degrees at a tip and 0 midway between two.
            var angle = MathF.Abs((MathF.Atan2(x, y) + MathF.Tau) % point - point / 2);
            // The outline lies at .52 / cos(.94), about .88 from the centre, at a tip, and at .52
            // / cos(.31), about .55, between tips.
            return MathF.Sqrt(x * x + y * y) * MathF.Cos(point / 2 - angle - .94f) < .52f;
        },
        ["Note"] = static (x, y) => Ball(x + .3f, (y + .55f) * 1.3f, .36f) || x is > -.04f and < .06f && y is > -.5f and < .85f
            || x is >= 0 and < .55f && MathF.Abs(y - .68f + x * .9f) < .17f,
        ["Tear"] = static (x, y) => Ball(x, y + .35f, .5f) || y is >= -.1f and < .9f && MathF.Abs(x) < (.9f - y) * .45f,
        ["Dot"] = static (x, y) => Ball(x, y, .7f),
        ["Scrap"] = static (x, y) => MathF.Abs(x) < .8f && MathF.Abs(y) < .5f,
    };

    /// <summary>
    /// The effects: the sign, how many appear each second, their spread in degrees, whether they rise (positive) or fall, and their first
    /// and last colour.
    /// </summary>
    static readonly (string Name, string Sign, float Rate, float Spread, float Lift, string From, string To)[] flights =
    [
        ("Hearts", "Heart", 5, 40, .3f, "#FF5C7AFF", "#FF8FA600"), ("Stars", "Star", 5, 70, .1f, "#FFD24AFF", "#FFE9A000"),
        ("Notes", "Note", 3, 45, .3f, "#3B4A63FF", "#6FA8A000"), ("Tears", "Tear", 9, 75, -4, "#8FD0F5FF", "#8FD0F580"),
        ("Doubt", "Dot", 2.5f, 8, .1f, "#3B4A63FF", "#3B4A6300"), ("Confetti", "Scrap", 26, 60, -1.2f, "#F2683CFF", "#E9B44C60"),
    ];

    /// <summary>
    /// Six digits only, because AddShine appends the two digits of alpha itself.
    /// </summary>
    static readonly (string Name, string Color)[] qualities =
        [("White", "#FFFFFF"), ("Green", "#7BE08A"), ("Blue", "#6FB7FF"), ("Purple", "#B98CFF"), ("Gold", "#FFC94A"), ("Red", "#FF6B5C")];

    internal static void Add(IOutput output)
    {
        foreach (var (name, sign) in signs)
        {
            output.AddTexture($"Effects/{name}.png", Size, Size, Draw(sign));
            output.AddText($"Effects/{name}.mat", JsonSerializer.Serialize(new
            {
                shader = "Picture", blend = "Alpha", twoSided = true,
                textures = new Dictionary<string, string> { ["_MainTex"] = $"Effects/{name}.png" },
            }), "material");
        }
        foreach (var (name, color) in qualities)
            AddShine(output, name, color);
        foreach (var (name, sign, rate, spread, lift, from, to) in flights)
            output.AddText($"Effects/{name}.prefab", JsonSerializer.Serialize(new
            {
                name,
                components = new object[] { new Dictionary<string, object> { ["$type"] = "EffectControl" } },
                children = new object[]
                {
                    new
                    {
                        name = sign, position = new[] { 0, .3f, 0 }, angles = new[] { -90, 0, 0 },
                        components = new object[]
                        {
                            new Dictionary<string, object>
                            {
                                // Only falling signs get a higher second speed: a lift of -4 gives
                                // .7 + 4 * .4 = 2.3, while a positive lift leaves .7.
                                ["$type"] = "Particles", ["Material"] = $"Effects/{sign}.mat",
                                ["Rate"] = rate, ["Life"] = new[] { 1, 1.5f },
                                ["Speed"] = new[] { .35f, .7f + MathF.Max(-lift, 0) * .4f },
                                ["Spread"] = spread, ["Radius"] = .1f, ["Lift"] = lift,
                                ["StartSize"] = sign == "Scrap" ? .05f : .09f, ["EndSize"] = sign == "Scrap" ? .05f : .13f,
                                ["StartColor"] = from, ["EndColor"] = to,
                            },
                        },
                    },
                },
            }), "template");
    }

    /// <summary>Adds the calm rays below a find that a player holds up, in the colour of its quality.</summary>
    static void AddShine(IOutput output, string name, string color) =>
        output.AddText($"Effect/Perfab/Treasure/fx_ShowTreatureShine_{name}.prefab", JsonSerializer.Serialize(new
        {
            name,
            components = new object[]
            {
                new Dictionary<string, object>
                {
                    ["$type"] = "Particles", ["Material"] = "Effects/Spark.mat", ["Rate"] = 9, ["Life"] = new[] { .5f, .9f },
                    ["Speed"] = new[] { .02f, .16f }, ["Spread"] = 180, ["Radius"] = .05f, ["StartSize"] = .05f, ["EndSize"] = .22f,
                    ["StartColor"] = color + "70", ["EndColor"] = color + "00", ["Glow"] = 200,
                },
            },
        }), "template");

    static bool Ball(float x, float y, float radius) => x * x + y * y < radius * radius;

    /// <summary>Draws a sign in white; the effect colours it.</summary>
    static byte[] Draw(Func<float, float, bool> sign)
    {
        var pixels = new byte[Size * Size * 4];
        // Colour stays white even where alpha will be 0, so smoothing between pixels at the edge
        // mixes in no dark colour.
        pixels.AsSpan().Fill(255);
        for (var pixel = 0; pixel < Size * Size; pixel++)
        {
            var inside = 0;
            // Rows count downwards while the shapes expect y upwards, hence the minus: row 0
            // becomes the top of the sign.
            for (var sample = 0; sample < Samples * Samples; sample++)
                if (sign(At(pixel % Size, sample % Samples), -At(pixel / Size, sample / Samples)))
                    inside++;
            // Multiplying first avoids losing the fraction: 8 of 16 points give 2040 / 16 = 127,
            // and all 16 give 255.
            pixels[pixel * 4 + 3] = (byte)(inside * 255 / (Samples * Samples));
        }
        return pixels;

        // Takes the middle of a sample, so results lie evenly around 0: pixel 0 with sample 0
        // gives -.996, pixel 63 with sample 3 gives .996.
        static float At(int pixel, int sample) => (pixel + (sample + .5f) / Samples) * 2 / Size - 1;
    }
}
