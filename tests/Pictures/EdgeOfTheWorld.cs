namespace PicturesTests;

/// From an aeroplane over the bay, towards where sea and hills end: all of it fades into the sky before.
public class EdgeOfTheWorld : CityPicture
{
    protected override (Vector3, Vector3) View => (new Vector3(0, 450, -300), new Vector3(-1500, 150, -900));
}
