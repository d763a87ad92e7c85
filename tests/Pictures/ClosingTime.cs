/*
 * Finds the first house with the sign TOYS in a city plan, then sets the weather clock to each
 * hour in turn and puts the three shots in one row.
 */
using City;
using City.Houses;
using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>A shop at three hours of the same night: open, closed, and with its sign off.</summary>
public class ClosingTime : CityPicture
{
    static readonly House shop = CityPlan.Make(1024).Houses.First(static house => house.Sign == "TOYS");

    /// <summary>
    /// The eye stands 9 m in front and 5 m to the side, along the facing turned by a right angle: a
    /// facing of (0, 1) gives an offset of (5, 9).
    /// </summary>
    protected override (Vector3, Vector3) View =>
        (Near(shop.Place + shop.Facing * 9 + new Vector2(shop.Facing.Y, -shop.Facing.X) * 5, 1.9f), Near(shop.Place, 2.2f));

    protected override Picture Take()
    {
        var weather = WeatherProxy.CreateInstance();
        Stage.Pass(weather);
        var moments = new List<Picture>();
        foreach (var hour in new[] { 21, 23, 2 })
        {
            WeatherTimeModule.SetTimeofDay(0, 0, hour, 1, 5, 2024, 1);
            Stage.Pass(2.5f);
            moments.Add(Graphics.Read().Resized(640, 360));
        }
        return Sheet.Of(moments, 3);
    }

    static Vector3 Near(Vector2 place, float height) => new(place.X, height, place.Y);
}
