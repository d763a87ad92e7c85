/*
 * Tells what a place offers; PlaceWish.All sets it and Addresses.Open copies it into the Place.
 */
namespace City.Places;

enum PlaceKind
{
    Shop,
    Garage,
    Home,
    Club,
    Hospital,
    Police,
    Hairdresser,
}
