/*
 * Supplies a CityPicture's view, whose second point lies 2.6 lower.
 */
namespace PicturesTests;

public class Plaza : CityPicture
{
    protected override (Vector3, Vector3) View => (new Vector3(92, 4.6f, 40), new Vector3(62, 2, 66));
}
