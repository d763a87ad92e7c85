/*
 * Gives CityPicture golden light and a view down a street.
 */
namespace PicturesTests;

public class StreetGolden : CityPicture
{
    protected override Daylight Light => Daylight.Golden;

    protected override (Vector3, Vector3) View => (new Vector3(55.7f, 2.6f, -227.3f), new Vector3(50, 3.8f, -100));
}
