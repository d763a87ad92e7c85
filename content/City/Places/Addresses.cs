/*
 * Goes through the districts and, within each, through the wishes in order, giving each wish the
 * free house that fits best, so earlier wishes choose first. Open also changes the list of houses
 * it receives, so signs, colours and doors are right only in the list as it stands afterwards.
 * MarkerOf then needs the changed house, because it takes the marker's colour from there.
 */
namespace City.Places;

/// <summary>Chooses a house for each place, and puts up its sign.</summary>
static class Addresses
{
    internal static List<Place> Open(StreetPlan plan, List<House> houses)
    {
        var places = new List<Place>();
        var taken = new HashSet<int>();
        for (var district = 0; district < plan.Plazas.Count; district++)
            foreach (var wish in PlaceWish.All)
            {
                var middle = wish.IsAtArrival ? Maps.CityMap.ArrivalPlace(plan).Place : plan.Plazas[district];
                // The distance counts in both directions: for a wish of 200, a house at 190 beats
                // one at 215. A free house of a suitable kind must be left for each wish.
                var house = houses.Where(house => wish.Houses.Contains(house.Design.Kind) && !taken.Contains(house.Id))
                    .MinBy(house => MathF.Abs(Vector2.Distance(house.Place, middle) - wish.Distance))!;
                taken.Add(house.Id);
                var size = ShopRoom.Behind(wish.Sign) is { } room ? new Vector2(room.Width, room.Depth) : default;
                // A room behind the front can move the door.
                house = houses[house.Id] = house with
                {
                    Design = house.Design with { IsShop = wish.Sign != "", IsShut = false, Room = size },
                    AccentColor = wish.Color, Sign = wish.Sign,
                };
                places.Add(new Place(places.Count + 1, wish.Kind, wish.Name, house.Id,
                    new Vector3(house.Door.X, Furnishing.KerbHeight, house.Door.Y), Thing.TurnTo(-house.Facing)));
            }
        return places;
    }

    internal static Thing MarkerOf(Place place, House house) => new("Marker", place.Door, place.Heading, 1, house.AccentColor);
}
