/*
 * Supplies a CityPicture's view as two points, both 2.6 high.
 */
namespace PicturesTests;

public class Petrol : CityPicture
{
    protected override (Vector3, Vector3) View => (new Vector3(299, 2.6f, 194), new Vector3(317, 2.6f, 183));
}
