/*
 * Each value is the index of its style in HouseStyle.All, so both orders must match.
 */
namespace City.Houses;

enum HouseKind
{
    Old,
    Terrace,
    Flats,
    Office,
    Tower,
    Shop,
}
