/*
 * Takes the city in golden light, looking almost straight along the X axis.
 */
namespace PicturesTests;

public class Promenade : CityPicture
{
    protected override Daylight Light => Daylight.Golden;

    protected override (Vector3, Vector3) View => (new Vector3(-120, 3.2f, -386), new Vector3(0, 3, -382));
}
