namespace Engine.Interface;

/// <summary>
/// The value of any style property. Its type determines the meaning of the numbers. A length uses two of them, for value and unit.
/// </summary>
public readonly record struct StyleValue(Vector4 Numbers, object? Object = null)
{
    public StyleValue(float number) : this(new Vector4(number, 0, 0, 0)) { }

    public StyleValue(Length length) : this(new Vector4(length.Value, (float)length.Unit, 0, 0)) { }

    public StyleValue(Length2 lengths)
        : this(new Vector4(lengths.X.Value, (float)lengths.X.Unit, lengths.Y.Value, (float)lengths.Y.Unit)) { }

    public StyleValue(Color color) : this(new Vector4(color.R, color.G, color.B, color.A)) { }

    public float Number => Numbers.X;

    public Length Length => new(Numbers.X, (LengthUnit)Numbers.Y);

    public Length2 Lengths => new(Length, new Length(Numbers.Z, (LengthUnit)Numbers.W));

    public Color Color => new(Numbers.X, Numbers.Y, Numbers.Z, Numbers.W);

    public Vector2 Vector => new(Numbers.X, Numbers.Y);
}
