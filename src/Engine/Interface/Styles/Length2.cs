namespace Engine.Interface;

/// <summary>Two lengths, for the origin or translation of a transform.</summary>
public readonly record struct Length2(Length X, Length Y)
{
    public static implicit operator Length2(Vector2 pixels) => new(pixels.X, pixels.Y);

    public Vector2 Of(Vector2 whole) => new(X.OrZero(whole.X), Y.OrZero(whole.Y));
}
