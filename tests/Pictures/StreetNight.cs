/*
 * Gives CityPicture the light of night and another street view.
 */
namespace PicturesTests;

public class StreetNight : CityPicture
{
    protected override Daylight Light => Daylight.Night;

    protected override (Vector3, Vector3) View => (new Vector3(263.6f, 2.3f, 85), new Vector3(265, 3.4f, 160));
}
