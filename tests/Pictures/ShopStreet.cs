/*
 * Looks at the first house with the sign TOYS from 9 units in front of it and 5 to the side,
 * slightly upwards.
 */
using City;
using City.Houses;

namespace PicturesTests;

/// <summary>Shops seen from across the street.</summary>
public class ShopStreet : CityPicture
{
    static readonly House shop = CityPlan.Make(1024).Houses.First(static house => house.Sign == "TOYS");

    protected override (Vector3, Vector3) View =>
        (Near(shop.Place + shop.Facing * 9 + new Vector2(shop.Facing.Y, -shop.Facing.X) * 5, 1.9f), Near(shop.Place, 2.2f));

    static Vector3 Near(Vector2 place, float height) => new(place.X, height, place.Y);
}
