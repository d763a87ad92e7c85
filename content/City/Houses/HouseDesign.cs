namespace City.Houses;

/// <summary>
/// Everything that the mesh of a house depends on. Houses of one design share a mesh and differ in the colours of their walls (slot 1) and
/// of sign and awning (slot 2). Left and right are those of a viewer in the street. <c>LeftHidden</c> and <c>RightHidden</c> are the floors
/// that a neighbouring house covers; they have no windows. <c>Room</c> is the width and depth in metres of an accessible room behind the
/// front. <c>IsShut</c> marks a shop that players can't enter, which has a blind in its door.
/// </summary>
sealed record HouseDesign(HouseKind Kind, float Width, int Floors, int LeftHidden, int RightHidden, int Variant, bool IsShop,
    Vector2 Room = default, bool IsShut = false)
{
    internal bool HasRoom => Room != default;

    internal bool LeftIsOpen => LeftHidden == 0;

    internal bool RightIsOpen => RightHidden == 0;

    internal HouseStyle Style => HouseStyle.Of(Kind);

    internal float GroundHeight => 4.2f;

    internal float WallHeight => GroundHeight + Floors * Style.FloorHeight;

    /// <summary>
    /// Returns how many floors of this house are hidden by a neighbouring house of the given height. The number is rounded, so that few
    /// houses need a mesh of their own.
    /// </summary>
    internal int HiddenBy(float height)
    {
        const int step = 3;
        var steps = MathF.Max(MathF.Ceiling((height - GroundHeight - 1) / Style.FloorHeight / step), 1);
        return Math.Min((int)steps * step, Math.Max(Floors, 1));
    }

    /// <summary>Height in metres up to which the house hides the sky, including its roof.</summary>
    internal float Height => WallHeight + (Kind == HouseKind.Old ? Style.Depth * 0.36f : 0.5f);

    /// <summary>Number of cells of the ground floor's front; each holds a window or the door.</summary>
    internal int FrontCells => Math.Max((int)MathF.Round(Width / 3.1f), 2);

    /// <summary>Index of the cell with the door, from the left as seen from the street.</summary>
    internal int DoorCell => ShopRoom.IsWide(Room) ? FrontCells / 2 - 1
        : Math.Min(Seeds.For(Variant + Floors * 7, (int)Width).Next(FrontCells), HasRoom ? FrontCells - 2 : FrontCells);

    /// <summary>Distance in metres from the middle of the front to the door, to the left as seen from the street.</summary>
    internal float DoorAside => Width / 2 - (DoorCell + 0.5f) * Width / FrontCells;

    /// <summary>
    /// Distance in metres from the middle of the front to that of the room, which lies behind the door and the window to its right.
    /// </summary>
    internal float RoomAside => Width / 2 - (DoorCell + 1f) * Width / FrontCells;

    internal string Name =>
        $"{Kind}{Width:0}x{Floors}L{LeftHidden}R{RightHidden}-{Variant}{(IsShut ? "C" : IsShop ? "S" : "")}"
        + $"{(HasRoom ? $"R{Room.X * 10:0}x{Room.Y * 10:0}" : "")}";
}
