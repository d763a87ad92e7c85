namespace PicturesTests;

/// <summary>The view from an aeroplane over the bay: sea and hills fade into the sky before they end.</summary>
public class EdgeOfTheWorld : CityPicture
{
    protected override (Vector3, Vector3) View => (new Vector3(0, 450, -300), new Vector3(-1500, 150, -900));
}
