namespace City.Vehicles;

/// <summary>
/// The measures in metres of a vehicle with one body from sill to roof. The part before <c>LeanFrom</c> leans back: <c>Lean</c> gives the
/// distance at shares of the height. Windows and doors are ranges along z. A painted vehicle has a colour of its own, all others
/// <c>Upper</c> and <c>Lower</c>.
/// </summary>
sealed record CoachShape(
    string Name, float Front, float Rear, float HalfWidth, float Height, float Sill, float[] Axles, float Wheel, float Corner,
    float GlassBottom, float LeanFrom, Vector2[] Lean, Vector2[] Windows, Vector2[] Doors, int Upper, int Lower, string Sign = "",
    bool IsPainted = false)
{
    internal static readonly CoachShape Van = new(
        "Van", 2.35f, -2.55f, 1.0f, 2.25f, .26f, [1.55f, -1.50f], .36f, .26f, .46f, .2f,
        [new(.18f, 0), new(.40f, .16f), new(.46f, .62f), new(.86f, 1.28f), new(1, 1.46f)],
        [new(.35f, 1.25f)], [], Paints.Cream, Paints.Cream, IsPainted: true);

    internal static readonly CoachShape Bus = new(
        "Bus", 5.6f, -5.6f, 1.25f, 3.0f, .30f, [3.35f, -2.9f], .48f, .28f, .36f, 4.6f, [new(.4f, 0), new(1, .21f)],
        [new(-5, -3.6f), new(-3.5f, -2.1f), new(-2, -.6f), new(.9f, 2.1f), new(2.2f, 3.6f)], [new(-.5f, .8f), new(4.05f, 5.05f)],
        Paints.Trim, Paints.Coral, "1 HARBOUR");

    /// <summary>Distance in metres from the middle of a tram to the middle between the bogies of each half.</summary>
    internal const float TramMiddle = 4.6f;

    /// <summary>Distance in metres from the middle of a half tram to each of its bogies.</summary>
    internal const float TramBogie = 2.4f;

    /// <summary>The front half of a tram. The rear half is the same, turned round.</summary>
    internal static readonly CoachShape TramHalf = new(
        "Tram", 9.3f, .4f, 1.2f, 3.25f, .22f, [], 0, .30f, .40f, 3, [new(.3f, 0), new(1, .63f)],
        [new(1, 2.4f), new(4, 5.2f), new(5.3f, 6.5f), new(7.9f, 8.6f)], [new(2.6f, 3.8f), new(6.6f, 7.8f)], Paints.Trim, Paints.Teal, "1");

    internal static readonly CoachShape LorryCab = new(
        "Lorry", 3.6f, 1.9f, 1.15f, 2.7f, .45f, [], 0, .22f, .42f, 2.4f, [new(.3f, 0), new(1, .3f)], [new(2.3f, 3.1f)], [], Paints.Marigold,
        Paints.Marigold);

    /// <summary>True for trams. They have doors on both sides, because they drive back at the end of the line.</summary>
    internal bool IsOnRails => this == TramHalf;

    internal float LeanAt(float t)
    {
        var i = 1;
        while (i < Lean.Length - 1 && t > Lean[i].X)
            i++;
        return float.Lerp(Lean[i - 1].Y, Lean[i].Y, Math.Clamp((t - Lean[i - 1].X) / (Lean[i].X - Lean[i - 1].X), 0, 1));
    }

    /// <summary>Returns where a point of the upright wall lies at a share of the height.</summary>
    internal float Leaning(float z, float t) => z <= LeanFrom ? z : LeanFrom + (z - LeanFrom) * (1 - LeanAt(t) / (Front - LeanFrom));

    internal float ArchAt(float z)
    {
        const float room = 0.08f;
        var away = Axles.Select(axle => MathF.Abs(axle - z) / (Wheel + room)).DefaultIfEmpty(1).Min();
        return away >= 1 ? 0 : Wheel + (Wheel + room) * MathF.Sqrt(1 - away * away);
    }
}
