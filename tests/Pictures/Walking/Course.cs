namespace PicturesTests.Walking;

/// Along +z: a flat start, stairs up, a terrace, a slope down, a ledge, a slope up, a wall with a gap beside it, and water.
static class Course
{
    internal static void Build()
    {
        TestGround.Box(new(0, -0.5f, 10), new(30, 1, 40));
        for (var i = 0; i < 8; i++)
            TestGround.Box(new(0, 0.085f * (i + 1), 12.15f + 0.3f * i), new(6, 0.17f * (i + 1), 0.3f), i % 2 == 0 ? 0xD98E5F : 0xE7B07A);
        TestGround.Box(new(0, 0.68f, 16.4f), new(6, 1.36f, 4), 0xE7B07A);
        // 20 degrees down to the ground again.
        var length = 1.36f / MathF.Sin(20 * Angles.ToRadians);
        var turn = Angles.ToRotation(new Vector3(20, 0, 0));
        TestGround.Box(new Vector3(0, 1.36f, 18.4f) + Vector3.Transform(new Vector3(0, -0.5f, length / 2), turn), new(6, 1, length), 0xB7C68B, new(20, 0, 0));
    }
}
