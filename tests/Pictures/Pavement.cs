namespace PicturesTests;

/// <summary>A pavement with people on it.</summary>
public class Pavement : BusyCrossing
{
    protected override (Vector3, Vector3) View => (new Vector3(-172, 3.4f, -232), new Vector3(-176, 1, -205));

    protected override float Seconds => 8;
}
