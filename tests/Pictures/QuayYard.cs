namespace PicturesTests;

/// <summary>The yard at the western end of the quay, seen from the side of the city.</summary>
public class QuayYard : CityPicture
{
    protected override Daylight Light => Daylight.Golden;

    protected override (Vector3, Vector3) View => (new Vector3(-476, 6.5f, -388), new Vector3(-498, 0.8f, -367));
}
