namespace City.Places;

/// A place that each district of the city has: in which houses it may be, how far from the plaza it should lie, what
/// stands on its sign, and the colour of its sign and marker.
sealed record PlaceWish(PlaceKind Kind, string Name, string Sign, HouseKind[] Houses, float Distance, int Color)
{
    internal static readonly PlaceWish[] All =
    [
        new(PlaceKind.Hospital, "City Hospital", "HOSPITAL", [HouseKind.Flats], 200, 0x3F9E6B),
        new(PlaceKind.Police, "Police Station", "POLICE", [HouseKind.Flats, HouseKind.Terrace], 170, 0x2D4F8F),
        new(PlaceKind.Club, "Club Marigold", "CLUB", [HouseKind.Terrace, HouseKind.Flats], 130, 0xC2477F),
        new(PlaceKind.Hairdresser, "Salon Flora", "HAIR", [HouseKind.Terrace], 210, Paints.Marigold),
        new(PlaceKind.Hairdresser, "Salon Harbour", "HAIR", [HouseKind.Terrace], 380, Paints.Marigold),
        new(PlaceKind.Garage, "Ring Garage", "GARAGE", [HouseKind.Shop, HouseKind.Terrace], 230, Paints.Metal),
        new(PlaceKind.Garage, "Harbour Garage", "GARAGE", [HouseKind.Shop, HouseKind.Terrace], 400, Paints.Metal),
        new(PlaceKind.Shop, "Outfitters", "CLOTHES", [HouseKind.Terrace, HouseKind.Flats], 150, Paints.Coral),
        new(PlaceKind.Shop, "Corner Market", "MARKET", [HouseKind.Terrace, HouseKind.Old], 240, Paints.Coral),
        new(PlaceKind.Shop, "Harbour Market", "MARKET", [HouseKind.Terrace, HouseKind.Old], 420, Paints.Coral),
        new(PlaceKind.Shop, "Motor Hall", "CARS", [HouseKind.Flats], 260, Paints.Coral),
        new(PlaceKind.Shop, "Home and Garden", "FURNITURE", [HouseKind.Flats, HouseKind.Terrace], 300, Paints.Coral),
        new(PlaceKind.Home, "Lime Street 4", "", [HouseKind.Old], 340, Paints.Teal),
        new(PlaceKind.Home, "Acacia Street 9", "", [HouseKind.Old], 390, Paints.Teal),
        new(PlaceKind.Home, "Poplar Street 2", "", [HouseKind.Old], 440, Paints.Teal),
        new(PlaceKind.Home, "Promenade 17", "", [HouseKind.Terrace], 460, Paints.Teal),
    ];
}
