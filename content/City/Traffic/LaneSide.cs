namespace City.Traffic;

enum LaneSide
{
    /// Through the crossroad.
    Right,

    /// Along the road to the next one.
    Left,
}
