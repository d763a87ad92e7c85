/*
 * Pictures the streamed city from 60 m up, looking down.
 */
namespace PicturesTests;

public class CityRoofs : CityPicture
{
    protected override (Vector3, Vector3) View => (new Vector3(0, 60, 320), new Vector3(-60, 8, 200));
}
