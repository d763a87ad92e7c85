/*
 * Views a street in the light CityPicture has by default.
 */
namespace PicturesTests;

public class StreetNoon : CityPicture
{
    protected override (Vector3, Vector3) View => (new Vector3(-169.4f, 2.4f, -227), new Vector3(-163, 4, -170));
}
