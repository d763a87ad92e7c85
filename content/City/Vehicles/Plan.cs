namespace City.Vehicles;

/// An outline seen from above: from the middle of the nose along the right side to the middle of the tail, and back along
/// the left. The nose is bowed, the corners round. Two plans with the same cuts have the same number of points, so a wall
/// can be drawn from one to the other.
sealed record Plan(float Front, float Rear, float HalfWidth, float Corner, float Bow, int CornerSteps, float Taper = 0)
{
    /// Where lamps end towards the middle, as a share of the straight part of the nose.
    internal const float LampCut = 0.45f;

    /// Where the sides begin and end.
    internal float SideFront => Front - Bow - Corner;

    internal float SideRear => Rear + Bow * 0.6f + Corner;

    /// Cuts are shares of the side, 0 at its front end.
    internal Vector2[] Points(IReadOnlyList<float> cuts)
    {
        var half = new List<Vector2>();
        AddEnd(half, Front, Bow, 1);
        foreach (var cut in cuts)
            half.Add(new Vector2(HalfWidth, float.Lerp(SideFront, SideRear, cut)));
        var tail = half.Count;
        AddEnd(half, Rear, Bow * 0.6f, -1);
        half.Reverse(tail, half.Count - tail);
        for (var i = 0; i < half.Count; i++)
        {
            var t = half[i].Y > 0 ? half[i].Y / Front : half[i].Y / Rear;
            half[i] *= new Vector2(1 - Taper * t * t * t, 1);
        }
        return [.. half, .. half[1..^1].Select(point => point * new Vector2(-1, 1)).Reverse()];
    }

    /// How far the outline reaches to the side at a place along z.
    internal float HalfWidthAt(float z)
    {
        var beyond = Math.Clamp(MathF.Max(z - SideFront, SideRear - z), 0, Corner);
        var t = z > 0 ? z / Front : z / Rear;
        return (HalfWidth - Corner + MathF.Sqrt(Corner * Corner - beyond * beyond)) * (1 - Taper * t * t * t);
    }

    internal float ShareOf(float z) => (z - SideFront) / (SideRear - SideFront);

    void AddEnd(List<Vector2> half, float end, float bow, int way)
    {
        half.Add(new Vector2(0, end));
        half.Add(new Vector2((HalfWidth - Corner) * LampCut, end - way * bow * LampCut * LampCut));
        for (var step = 0; step <= CornerSteps; step++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI / 2 * step / CornerSteps);
            half.Add(new Vector2(HalfWidth - Corner + Corner * sin, end - way * (bow + Corner * (1 - cos))));
        }
    }
}
