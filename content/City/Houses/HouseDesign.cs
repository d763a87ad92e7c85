namespace City.Houses;

/// All on which a house's mesh depends. Houses of one design share it and differ in the colours of their walls (slot 1)
/// and of sign and awning (slot 2). A side that no neighbour hides has windows. Left and right as seen from the street.
sealed record HouseDesign(HouseKind Kind, float Width, int Floors, bool LeftIsOpen, bool RightIsOpen, int Variant, bool IsShop)
{
    internal HouseStyle Style => HouseStyle.Of(Kind);

    internal float GroundHeight => 4.2f;

    internal float WallHeight => GroundHeight + Floors * Style.FloorHeight;

    /// What hides the sky, roof included.
    internal float Height => WallHeight + (Kind == HouseKind.Old ? Style.Depth * 0.36f : 0.5f);

    internal string Name =>
        $"{Kind}{Width:0}x{Floors}{(LeftIsOpen ? "L" : "")}{(RightIsOpen ? "R" : "")}-{Variant}{(IsShop ? "S" : "")}";
}
