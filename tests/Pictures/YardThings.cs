namespace PicturesTests;

/// <summary>A shed with its door and lamp, the crate behind it, and the bench and the trees around, as the city has them.</summary>
public class YardThings : CityPicture
{
    protected override (Vector3, Vector3) View => (new Vector3(-189.2f, 2.2f, -205.2f), new Vector3(-192.6f, 0.9f, -200.6f));

    protected override void Build()
    {
        base.Build();
        StandingThings.Show(View.Item1, 30);
    }
}
