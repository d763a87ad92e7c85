namespace PicturesTests;

public class StreetNoon : CityPicture
{
    protected override (Vector3, Vector3) View => (new Vector3(0, 300, -700), new Vector3(0, 0, 0));
}
