namespace City.Vehicles;

/// <summary>
/// The outline of a car seen from above: from the middle of the nose along the right side to the middle of the tail, and back along the
/// left side. The nose is curved and the corners are round. Two plans with the same cuts have equally many points, so that walls can be
/// drawn between them.
/// </summary>
sealed record Plan(float Front, float Rear, float HalfWidth, float Corner, float Bow, int CornerSteps, float Taper = 0)
{
    /// <summary>Position at which headlights end towards the middle, as a share of the straight part of the nose.</summary>
    internal const float LampCut = 0.45f;

    /// <summary>Position along z at which the sides begin. <see cref="SideRear"/> is where they end.</summary>
    internal float SideFront => Front - Bow - Corner;

    internal float SideRear => Rear + Bow * 0.6f + Corner;

    /// <summary>Returns the points of the outline. Cuts are positions along the side, from 0 at its front end to 1.</summary>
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

    /// <summary>Returns the distance from the middle to the outline at a position along z.</summary>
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
