namespace City.Places;

/// <summary>
/// A place that each district needs: the kinds of houses that suit it, the text of its sign, its best distance in metres from the plaza,
/// and the colour of its sign and marker. With <c>IsAtArrival</c> the distance is measured from the place where new players arrive.
/// </summary>
sealed record PlaceWish(PlaceKind Kind, string Name, string Sign, HouseKind[] Houses, float Distance, int Color, bool IsAtArrival = false)
{
    internal static readonly PlaceWish[] All =
    [
        new(PlaceKind.Hospital, "市立医院", "HOSPITAL", [HouseKind.Flats], 200, 0x3F9E6B),
        new(PlaceKind.Police, "警察总局", "POLICE", [HouseKind.Flats, HouseKind.Terrace], 170, 0x2D4F8F),
        new(PlaceKind.Club, "金盏花俱乐部", "CLUB", [HouseKind.Terrace, HouseKind.Flats], 130, 0xC2477F),
        new(PlaceKind.Hairdresser, "芙洛拉发廊", "HAIR", [HouseKind.Terrace], 210, Paints.Marigold),
        new(PlaceKind.Hairdresser, "海港发廊", "HAIR", [HouseKind.Terrace], 380, Paints.Marigold),
        new(PlaceKind.Garage, "环形车库", "GARAGE", [HouseKind.Shop, HouseKind.Terrace], 230, Paints.Metal),
        new(PlaceKind.Garage, "海港车库", "GARAGE", [HouseKind.Shop, HouseKind.Terrace], 400, Paints.Metal),
        new(PlaceKind.Shop, "服装店", "CLOTHES", [HouseKind.Terrace, HouseKind.Flats], 150, Paints.Coral),
        new(PlaceKind.Shop, "街角市场", "MARKET", [HouseKind.Terrace], 240, Paints.Coral),
        new(PlaceKind.Shop, "海港市场", "MARKET", [HouseKind.Terrace], 420, Paints.Coral),
        new(PlaceKind.Shop, "汽车大厅", "CARS", [HouseKind.Flats], 260, Paints.Coral),
        new(PlaceKind.Shop, "家居园艺", "FURNITURE", [HouseKind.Flats], 300, Paints.Coral),
        new(PlaceKind.Home, "椴树街4号", "", [HouseKind.Old], 340, Paints.Teal),
        new(PlaceKind.Home, "金合欢街9号", "", [HouseKind.Old], 390, Paints.Teal),
        new(PlaceKind.Home, "杨树街2号", "", [HouseKind.Old], 440, Paints.Teal),
        new(PlaceKind.Home, "滨海步道17号", "", [HouseKind.Terrace], 460, Paints.Teal),
        new(PlaceKind.Shop, "电车市场", "MARKET", [HouseKind.Terrace], 38, Paints.Coral, IsAtArrival: true),
        new(PlaceKind.Shop, "枪店", "GUNS", [HouseKind.Terrace], 72, Paints.Coral, IsAtArrival: true),
    ];
}
