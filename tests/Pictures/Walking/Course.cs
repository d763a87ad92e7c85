namespace PicturesTests.Walking;

/// <summary>
/// The test course along +z: flat ground, stairs up to a terrace, a slope down, a wall that can be passed on its right, and a pool with a
/// ramp.
/// </summary>
static class Course
{
    const int Sand = 0xD9C6A5, Brick = 0xD98E5F, Clay = 0xE7B07A, Grass = 0xB7C68B, Wall = 0x6E8FA6;

    internal static void Build()
    {
        TestGround.Box(new(0, -0.5f, 10.5f), new(30, 1, 41), Sand);
        for (var i = 0; i < 8; i++)
            TestGround.Box(new(0, 0.085f * (i + 1), 12.15f + 0.3f * i), new(6, 0.17f * (i + 1), 0.3f), i % 2 == 0 ? Brick : Clay);
        TestGround.Box(new(0, 0.68f, 16.4f), new(6, 1.36f, 4), Clay);
        Ramp(new(0, 1.36f, 18.4f), 6, 1.36f / MathF.Sin(20 * Angles.ToRadians), 20);
        TestGround.Box(new(-2.4f, 1.5f, 26), new(6, 3, 0.6f), Wall);

        TestGround.Box(new(0, -3, 41), new(30, 0.5f, 20), Wall);
        Ramp(new(0, -2.76f, 39), 30, 2.76f / MathF.Sin(25 * Angles.ToRadians), -25);
        TestGround.Box(new(0, -0.5f, 52), new(30, 1, 14.15f), Sand);
        TestGround.Box(new(0, -1.4f, 38), new(30, 2.5f, 14), 0x3E8FA8, layer: "Water");
    }

    /// <summary>Adds a ramp that begins at the middle of an edge. Positive angles lead down.</summary>
    static void Ramp(Vector3 edge, float width, float length, float angle)
    {
        var turn = Angles.ToRotation(new Vector3(angle, 0, 0));
        TestGround.Box(edge + Vector3.Transform(new Vector3(0, -0.5f, length / 2), turn), new(width, 1, length), Grass, new(angle, 0, 0));
    }
}
