namespace People.Faces;

/// <summary>Makes the shapes of heads, without hair and features.</summary>
static class HeadShape
{
    /// <summary>
    /// Returns the shape of a head. All heads are equal behind the ears and in the middle of the face, so that features and hair fit them.
    /// </summary>
    internal static Shape Of(Figure figure, Forehead forehead, Jaw jaw)
    {
        var center = figure.HeadCenter;
        var size = figure.HeadSize;
        var usual = Of(figure, hasNose: false);
        return new Shape(place =>
        {
            var at = (place - center) / size;
            var above = Ease(.032f, .085f, at.Y);
            var below = Ease(-.020f, -.085f, at.Y);
            var low = Ease(-.085f, -.135f, at.Y);
            at.X /= 1 + (forehead.Width - 1) * above + (jaw.Width - 1) * below + (jaw.Chin - 1) * low;
            if (at.Y < -.074f)
                at.Y = -.074f + (at.Y + .074f) / jaw.Length;
            return usual.At(center + at * size) - Bulge(forehead, (place - center) / size) * size;
        }, usual.Grow(.02f).Bounds);
    }

    /// <summary>Returns the distance in metres by which the skin of a high forehead lies before the usual one.</summary>
    static float Bulge(Forehead forehead, Vector3 at) => forehead.Line is not { } line ? 0
        : .0095f * Ease(.034f, .075f, at.Y)
            * (1 - Ease(-.006f, .006f, at.Y - line.Evaluate(MathF.Abs(MathF.Atan2(at.X, at.Z)) * Angles.ToDegrees)));

    internal static Shape Of(Figure figure, bool hasNose)
    {
        var center = figure.HeadCenter;
        var size = figure.HeadSize;
        var jaw = figure.IsWoman ? new Vector3(.066f, .064f, .070f) : new Vector3(.076f, .068f, .074f);
        var cheek = Part(new Vector3(.05f, -.04f, .058f), new Vector3(.034f));
        var ear = Part(new Vector3(.103f, -.012f, -.002f), new Vector3(.014f, .026f, .018f));
        var head = Part(new Vector3(0, .012f, -.008f), new Vector3(.104f, .118f, .114f))
            .Join(Part(new Vector3(0, -.068f, .026f), jaw), .06f * size)
            .Join(cheek, .04f).Join(cheek.Mirrored(), .04f)
            .Join(ear, .012f).Join(ear.Mirrored(), .012f);
        return hasNose ? head.Join(Part(new Vector3(0, -.030f, .110f), new Vector3(.011f, .011f, .014f)), .012f) : head;

        Shape Part(Vector3 at, Vector3 radius) => Shape.Ball(center + at * size, radius * size);
    }

    /// <summary>Returns 0 to 1 between two values, with a smooth start and end.</summary>
    static float Ease(float from, float to, float value)
    {
        var share = Math.Clamp((value - from) / (to - from), 0, 1);
        return share * share * (3 - 2 * share);
    }
}
