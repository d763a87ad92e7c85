namespace PicturesTests;

/// The yard at the western end of the quay, as one comes to it from the city.
public class QuayYard : CityPicture
{
    protected override Daylight Light => Daylight.Golden;

    protected override (Vector3, Vector3) View => (new Vector3(-476, 6.5f, -388), new Vector3(-498, 0.8f, -367));
}
