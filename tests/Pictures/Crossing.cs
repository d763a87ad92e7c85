namespace PicturesTests;

/// <summary>The crossing of a street and an avenue with tram rails.</summary>
public class Crossing : CityPicture
{
    protected override Daylight Light => Daylight.Golden;

    protected override (Vector3, Vector3) View => (new Vector3(-366, 2.6f, -175), new Vector3(-366, 3, -100));
}
