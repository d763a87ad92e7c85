namespace City.Houses;

/// A house on its parcel. Place is the middle of its street front; Facing points to the street.
sealed record House(int Id, HouseDesign Design, Vector2 Place, Vector2 Facing, int WallColor, int AccentColor)
{
    internal float Turn => MathF.Atan2(Facing.X, Facing.Y) * Angles.ToDegrees;

    internal Vector2 Middle => Place - Facing * (Design.Style.Depth / 2);

    internal Vector2 Size => new(Design.Width, Design.Style.Depth);

    /// Where one steps out of the door.
    internal Vector2 Door => Place + Facing * 1.2f;
}
