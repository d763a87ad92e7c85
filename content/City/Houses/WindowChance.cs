namespace City.Houses;

/// <summary>
/// The lamp and the blind behind a window. The shader derives the same values from the same cell for walls far away, so that no lamp
/// switches when the player comes nearer.
/// </summary>
readonly record struct WindowChance(byte Lamp, float Blind, Color32 BlindColor, byte BlindGlow)
{
    static readonly Color32[] blinds = [Color32.Rgb(Paints.Cream), Color32.Rgb(0xE8C9A8), Color32.Rgb(0xC98B6E), Color32.Rgb(0xB9CBD0)];

    internal static WindowChance At(Vector2 cell)
    {
        var own = Hash(cell);
        var hasBlind = Fraction(own * 7) < 0.4f;
        return new WindowChance(
            (byte)Math.Clamp(MathF.Ceiling(own * 255), 2, 255),
            hasBlind ? Math.Clamp(1 - (Fraction(own * 31) * 1.6f - 0.6f), 0.15f, 0.75f) : 0,
            blinds[(int)(own * 999) % blinds.Length],
            own < 0.42f ? (byte)110 : (byte)0);
    }

    static float Hash(Vector2 p)
    {
        p = new Vector2(Fraction(p.X * .1031f), Fraction(p.Y * .1030f));
        p += new Vector2(Vector2.Dot(p, new Vector2(p.Y, p.X) + new Vector2(33.33f)));
        return Fraction((p.X + p.Y) * p.X);
    }

    static float Fraction(float value) => value - MathF.Floor(value);
}
