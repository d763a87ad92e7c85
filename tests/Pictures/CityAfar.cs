/*
 * Views the city from low down and about 825 m away, in golden light through a narrow lens.
 */
namespace PicturesTests;

/// <summary>The skyline over the water.</summary>
public class CityAfar : CityPicture
{
    protected override Daylight Light => Daylight.Golden;

    protected override float Lens => 30;

    protected override (Vector3, Vector3) View => (new Vector3(-190, 12, -760), new Vector3(130, 40, 0));
}
