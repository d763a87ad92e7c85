namespace City.Houses;

/// <summary>A house on its parcel. <c>Place</c> is the middle of its street front; <c>Facing</c> points to the street.</summary>
sealed record House(int Id, int Block, HouseDesign Design, Vector2 Place, Vector2 Facing, int WallColor, int AccentColor, string Sign)
{
    internal float Turn => MathF.Atan2(Facing.X, Facing.Y) * Angles.ToDegrees;

    internal Vector2 Middle => Place - Facing * (Design.Style.Depth / 2);

    internal Vector2 Size => new(Design.Width, Design.Style.Depth);

    internal bool IsNear(Vector2 place, float distance)
    {
        var away = place - Middle;
        var right = new Vector2(Facing.Y, -Facing.X);
        return MathF.Abs(Vector2.Dot(away, right)) < Size.X / 2 + distance && MathF.Abs(Vector2.Dot(away, Facing)) < Size.Y / 2 + distance;
    }

    /// <summary>The place in front of the door.</summary>
    internal Vector2 Door => Place + Facing * 1.2f + new Vector2(Facing.Y, -Facing.X) * Design.DoorAside;
}
