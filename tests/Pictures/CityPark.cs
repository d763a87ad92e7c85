/*
 * Pictures the streamed city from 2.2 m up, looking slightly upwards.
 */
namespace PicturesTests;

public class CityPark : CityPicture
{
    protected override (Vector3, Vector3) View => (new Vector3(-196, 2.2f, 215), new Vector3(-160, 5, 262));
}
