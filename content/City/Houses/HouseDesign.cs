namespace City.Houses;

/// All on which a house's mesh depends. Houses of one design share it and differ in the colours of their walls (slot 1)
/// and of sign and awning (slot 2). Sides have windows above the floors that a neighbour hides. Left and right as seen from the street.
/// A room behind the door, so many metres wide and deep, opens the front. A shop into which nobody gets says so.
sealed record HouseDesign(HouseKind Kind, float Width, int Floors, int LeftHidden, int RightHidden, int Variant, bool IsShop,
    Vector2 Room = default, bool IsShut = false)
{
    internal bool HasRoom => Room != default;

    internal bool LeftIsOpen => LeftHidden == 0;

    internal bool RightIsOpen => RightHidden == 0;

    internal HouseStyle Style => HouseStyle.Of(Kind);

    internal float GroundHeight => 4.2f;

    internal float WallHeight => GroundHeight + Floors * Style.FloorHeight;

    /// How many floors a neighbour so high hides, roughly, so that few houses need a mesh of their own.
    internal int HiddenBy(float height)
    {
        const int step = 3;
        var steps = MathF.Max(MathF.Ceiling((height - GroundHeight - 1) / Style.FloorHeight / step), 1);
        return Math.Min((int)steps * step, Math.Max(Floors, 1));
    }

    /// What hides the sky, roof included.
    internal float Height => WallHeight + (Kind == HouseKind.Old ? Style.Depth * 0.36f : 0.5f);

    /// Windows and the door share the ground floor's front.
    internal int FrontCells => Math.Max((int)MathF.Round(Width / 3.1f), 2);

    /// Counted from the left as seen from the street.
    internal int DoorCell => ShopRoom.IsWide(Room) ? FrontCells / 2 - 1
        : Math.Min(Seeds.For(Variant + Floors * 7, (int)Width).Next(FrontCells), HasRoom ? FrontCells - 2 : FrontCells);

    /// From the front's middle to the left as seen from the street.
    internal float DoorAside => Width / 2 - (DoorCell + 0.5f) * Width / FrontCells;

    /// The middle of a room, which lies behind the door and the window to the right of it.
    internal float RoomAside => Width / 2 - (DoorCell + 1f) * Width / FrontCells;

    internal string Name =>
        $"{Kind}{Width:0}x{Floors}L{LeftHidden}R{RightHidden}-{Variant}{(IsShut ? "C" : IsShop ? "S" : "")}{(HasRoom ? $"R{Room.X * 10:0}x{Room.Y * 10:0}" : "")}";
}
