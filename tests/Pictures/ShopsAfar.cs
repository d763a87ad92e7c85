/*
 * Looks down the street at the first house with the sign TOYS, from 13 units in front of it and 58
 * to the side.
 */
using City;
using City.Houses;

namespace PicturesTests;

/// <summary>Shops seen from down the street: their goods can be guessed.</summary>
public class ShopsAfar : CityPicture
{
    static readonly House shop = CityPlan.Make(1024).Houses.First(static house => house.Sign == "TOYS");

    protected override (Vector3, Vector3) View
    {
        get
        {
            // The facing turned by a quarter: (0, 1) becomes (1, 0).
            var along = new Vector2(shop.Facing.Y, -shop.Facing.X);
            var eye = shop.Place + shop.Facing * 13 - along * 58;
            return (new Vector3(eye.X, 2.2f, eye.Y), new Vector3(shop.Place.X, 2.6f, shop.Place.Y));
        }
    }
}
